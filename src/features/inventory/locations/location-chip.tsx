import Star from "lucide-react-native/icons/star";
import X from "lucide-react-native/icons/x";
import { Pressable, View } from "react-native";
import type { VariantStorageLocation } from "@/domain/catalog/product-record";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Ltr } from "@/ui/ltr";
import { Text } from "@/ui/text";
import { useAssignVariantLocation, useUnassignVariantLocation } from "./api";
import { AMBER } from "./colors";

type LocationChipProps = { location: VariantStorageLocation; variantId: number; mayManage: boolean };

/** One storage location of a variant. The star makes it the primary location, the X removes it from the variant. */
export function LocationChip({ location, variantId, mayManage }: LocationChipProps) {
  const { locationId, fullCode, title, isPrimary = false, active } = location;
  const assign = useAssignVariantLocation();
  const unassign = useUnassignVariantLocation();
  const starLabel = isPrimary ? "محل اصلی" : mayManage ? "محل اصلی کردن" : "محل";
  return (
    <View className="max-w-full flex-row-reverse items-center rounded-xl border border-border bg-surface-secondary">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`${starLabel} ${fullCode}`}
        disabled={!mayManage}
        onPress={() => {
          if (!isPrimary && active !== false) assign.mutate({ variantId, locationId, isPrimary: true });
        }}
        className="size-10 items-center justify-center active:opacity-60"
      >
        <Icon
          as={Star}
          size={ICON_SIZE.sm}
          color={isPrimary ? AMBER : "mutedForeground"}
          fill={isPrimary ? AMBER : "none"}
        />
      </Pressable>
      <View className="min-w-0 shrink flex-row-reverse items-center gap-1.5 py-1 pl-3">
        <Ltr className="font-medium text-[13px]">{fullCode}</Ltr>
        {title ? (
          <Text numberOfLines={1} className="shrink text-[12px] text-muted-foreground">
            {title}
          </Text>
        ) : null}
        {active === false ? <Text className="text-[12px] text-warning-text">غیرفعال</Text> : null}
      </View>
      {mayManage ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`برداشتن محل ${fullCode}`}
          onPress={() => unassign.mutate({ variantId, locationId })}
          className="size-10 items-center justify-center active:opacity-60"
        >
          <Icon as={X} size={ICON_SIZE.sm} color="mutedForeground" />
        </Pressable>
      ) : null}
    </View>
  );
}
