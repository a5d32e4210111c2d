import Camera from "lucide-react-native/icons/camera";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import X from "lucide-react-native/icons/x";
import { ActivityIndicator, Pressable, View } from "react-native";
import { CachedProductImage } from "@/records/products/cached-product-image";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import type { ProductPhoto, useProductPhoto } from "./use-product-photo";

const STATUS: Record<ProductPhoto["status"], string> = {
  uploading: "در حال بارگذاری عکس…",
  uploaded: "عکس ذخیره شد",
  error: "عکس بارگذاری نشد",
};

type ProductPhotoFieldProps = { photo: ReturnType<typeof useProductPhoto>; disabled: boolean };

export function ProductPhotoField({ photo, disabled }: ProductPhotoFieldProps) {
  return (
    <View className="gap-1.5">
      <Text className="font-medium text-[13px]">عکس کالا (اختیاری)</Text>
      {photo.photo ? (
        <TakenPhoto photo={photo} taken={photo.photo} disabled={disabled} />
      ) : (
        <TakePhoto photo={photo} disabled={disabled} />
      )}
    </View>
  );
}

function TakePhoto({ photo, disabled }: ProductPhotoFieldProps) {
  const { colors } = useTheme();
  const isOff = disabled || photo.isTaking;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="گرفتن عکس کالا"
      disabled={isOff}
      onPress={() => void photo.take()}
      className="flex-row-reverse items-center gap-3 rounded-xl border border-border border-dashed bg-surface p-3 active:opacity-70"
    >
      <View className="size-11 items-center justify-center rounded-xl bg-accent-soft">
        {photo.isTaking ? (
          <ActivityIndicator size="small" color={colors.accent} />
        ) : (
          <Icon as={Camera} color="accentSoftForeground" />
        )}
      </View>
      <View className="flex-1">
        <Text className="font-medium">گرفتن عکس کالا</Text>
        <Text className="text-[12px] text-muted-foreground">برای تکمیل بعدی اطلاعات کالا</Text>
      </View>
    </Pressable>
  );
}

type TakenPhotoProps = ProductPhotoFieldProps & { taken: ProductPhoto };

function TakenPhoto({ photo, taken, disabled }: TakenPhotoProps) {
  const { status, selection } = taken;
  const hasFailed = status === "error";
  return (
    <View
      className={cn(
        "flex-row-reverse items-center gap-3 rounded-xl border bg-surface p-2.5",
        hasFailed ? "border-danger" : "border-border",
      )}
    >
      <View className="size-14 items-center justify-center overflow-hidden rounded-xl bg-surface-tertiary">
        <CachedProductImage uri={selection.uri} cachePolicy="none" />
        {status === "uploading" ? (
          <View className="absolute inset-0 items-center justify-center bg-black/40">
            <ActivityIndicator size="small" color="#FFFFFF" />
          </View>
        ) : null}
      </View>
      <Pressable
        accessible={hasFailed}
        accessibilityRole={hasFailed ? "button" : undefined}
        disabled={!hasFailed || disabled}
        onPress={photo.retry}
        className="min-w-0 flex-1 active:opacity-70"
      >
        <Text accessibilityLiveRegion="polite" className={cn("font-medium", hasFailed && "text-danger-text")}>
          {STATUS[status]}
        </Text>
        <View className="flex-row-reverse items-center gap-1">
          {hasFailed ? <Icon as={RefreshCw} size={ICON_SIZE.xs} color="mutedForeground" /> : null}
          <Text className="text-[12px] text-muted-foreground">
            {hasFailed ? "تلاش دوباره" : "اولین عکس کالا می‌شود"}
          </Text>
        </View>
      </Pressable>
      <PhotoButton
        icon={Camera}
        label="گرفتن دوباره عکس"
        disabled={disabled || photo.isTaking}
        onPress={() => void photo.take()}
      />
      <PhotoButton
        icon={X}
        label="حذف عکس"
        disabled={disabled}
        onPress={withSelection(() => photo.remove())}
      />
    </View>
  );
}

type PhotoButtonProps = { icon: IconComponent; label: string; disabled: boolean; onPress: () => void };

function PhotoButton({ icon, label, disabled, onPress }: PhotoButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      disabled={disabled}
      hitSlop={6}
      onPress={onPress}
      className={cn(
        "size-9 items-center justify-center rounded-xl bg-surface-secondary active:opacity-70",
        disabled && "opacity-45",
      )}
    >
      <Icon as={icon} size={ICON_SIZE.sm} />
    </Pressable>
  );
}
