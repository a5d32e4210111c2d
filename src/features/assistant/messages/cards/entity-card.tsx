/*
 * Draws one record as a bordered card, with an optional row of action buttons beneath its body.
 * The record is checked first: an unusable one is logged and draws nothing. Otherwise the offered
 * action names are matched against a fixed list, and pressing a button hands the action and the
 * record's id to the caller, which does the actual work. In compact mode the buttons show icons
 * alone, and the label remains as their accessibility label.
 */
import Eye from "lucide-react-native/icons/eye";
import Pencil from "lucide-react-native/icons/pencil";
import Trash2 from "lucide-react-native/icons/trash-2";
import { useEffect } from "react";
import { Pressable, type StyleProp, View, type ViewStyle } from "react-native";
import type { CardEntityType, CardItem } from "@/domain/assistant/card-data";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { EntityCardBody } from "./entity-card-body";

export type EntityAction = "edit" | "delete" | "view";

type EntityCardProps = {
  type: CardEntityType;
  data: CardItem;
  /** Replaces the actions listed in `data`. */
  actions?: readonly string[];
  /**
   * Without this callback the buttons are still drawn, but pressing them has no effect.
   */
  onAction?: (action: EntityAction, id: number) => void;
  /** For cards shown side by side. */
  compact?: boolean;
  style?: StyleProp<ViewStyle>;
};

/**
 * Sets the order of the buttons: `["view", "edit"]` still draws edit before view. A name that is
 * not listed here gets no button.
 */
const ACTIONS = [
  { action: "edit", icon: Pencil, label: "ویرایش" },
  { action: "delete", icon: Trash2, label: "حذف" },
  { action: "view", icon: Eye, label: "مشاهده" },
] as const;

/** A card in a reply that shows one of the shop's records. */
export function EntityCard({ type, data, actions, onAction, compact = false, style }: EntityCardProps) {
  const { isDark } = useTheme();
  // Checked at run time despite the type. Null data, an id of 0 and an empty name all make the
  // card unusable.
  const isUsable = Boolean(data?.id && data.name);
  // Must stay above the early return, because hooks have to run in the same order on every render.
  // As an effect, it logs when the validity or type changes, not on each render.
  useEffect(() => {
    if (!isUsable) console.error("EntityCard: Invalid data received", type);
  }, [isUsable, type]);
  if (!isUsable) return null;
  // An empty `actions` array also replaces the record's own list, so it hides the buttons; only a
  // missing one falls back to `data`.
  const offered = actions ?? data.actions ?? [];
  const buttons = ACTIONS.filter(({ action }) => offered.includes(action));
  const colorOf = (action: EntityAction) => {
    if (action === "view") return "foreground";
    return action === "delete" ? "danger" : isDark ? "link" : "accent";
  };
  return (
    <View
      className={cn(
        "w-full border border-border bg-surface",
        compact ? "shrink rounded-xl p-3" : "rounded-2xl p-4",
      )}
      style={style}
    >
      <View className={cn("grow", compact ? "gap-1.5" : "gap-2")}>
        <EntityCardBody type={type} data={data} compact={compact} />
      </View>
      {buttons.length > 0 ? (
        <View
          className={cn(
            "flex-row-reverse border-border border-t dark:border-separator",
            compact ? "mt-2.5 justify-around pt-1" : "mt-3 gap-2 pt-2",
          )}
        >
          {buttons.map(({ action, icon, label }) => (
            <Pressable
              key={action}
              accessibilityRole="button"
              accessibilityLabel={label}
              onPress={() => onAction?.(action, data.id)}
              className={cn(
                "flex-row-reverse items-center justify-center gap-1.5 rounded-lg active:opacity-60",
                compact ? "size-10" : "min-h-10 flex-1",
              )}
            >
              <Icon as={icon} size={ICON_SIZE.sm} color={colorOf(action)} />
              {compact ? null : <ActionLabel color={colorOf(action)}>{label}</ActionLabel>}
            </Pressable>
          ))}
        </View>
      ) : null}
    </View>
  );
}

function ActionLabel({
  color,
  children,
}: {
  color: "foreground" | "danger" | "link" | "accent";
  children: string;
}) {
  const { colors } = useTheme();
  return (
    <Text className="font-medium text-[13px]" style={{ color: colors[color] }}>
      {children}
    </Text>
  );
}
