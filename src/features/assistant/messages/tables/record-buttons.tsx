/*
 * Links a table row to the screen of the record it identifies. The entity type alone decides
 * whether the user may open it, and the id is needed only to build the path on a press.
 */
import { router } from "expo-router";
import Eye from "lucide-react-native/icons/eye";
import SquarePen from "lucide-react-native/icons/square-pen";
import { Pressable, View } from "react-native";
import { useRouteAccess } from "@/core/access/permission-checks";
import type { CardEntityType } from "@/domain/assistant/card-data";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { ENTITY_SCREEN_ROUTE, entityPath } from "../entity-access";

/** Two buttons that both open the record's screen, or a dash if there is no record or the user may not open it. */
export function RecordButtons({ record }: { record: { entityType: CardEntityType; id: number } | null }) {
  const { canOpen } = useRouteAccess();
  // The null check has to come first, because the access check reads the record's type.
  if (!record || !canOpen(ENTITY_SCREEN_ROUTE[record.entityType])) {
    return <Text className="text-muted-foreground">—</Text>;
  }
  const open = () => router.push(entityPath(record.entityType, record.id));
  return (
    <View className="-m-1.5 flex-row-reverse">
      <RoundButton icon={Eye} label="مشاهده" onPress={open} />
      <RoundButton icon={SquarePen} label="ویرایش" onPress={open} />
    </View>
  );
}

type RoundButtonProps = { icon: IconComponent; label: string; onPress: () => void };

/**
 * The press area is 40 points wide, but the visible circle only 30, so the target is larger than
 * it looks. The label is not drawn; it is what a screen reader announces for the icon.
 */
const RoundButton = ({ icon, label, onPress }: RoundButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    onPress={onPress}
    className="size-10 items-center justify-center active:opacity-60"
  >
    <View className="size-[30px] items-center justify-center rounded-full bg-surface-secondary">
      <Icon as={icon} size={ICON_SIZE.xs} />
    </View>
  </Pressable>
);
