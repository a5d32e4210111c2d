import { ActivityIndicator, View } from "react-native";
import type { ConversationTag } from "@/domain/inbox/records";
import { faNumber } from "@/domain/text/fa-number";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { tagColors } from "../tags/tag-colors";
import { InboxSheet } from "./inbox-sheet";
import { ROW, RowCard } from "./rows";
import { TickBox } from "./tick-box";

type TagSheetProps = {
  isOpen: boolean;
  onClose: () => void;
  tags: readonly ConversationTag[];
  loading: boolean;
  selected: readonly number[];
  /** The tag that is being added or removed, else null. Only one can be changed at a time. */
  pendingTagId: number | null;
  onToggle: (tagId: number, on: boolean) => void;
};

export function TagSheet({
  isOpen,
  onClose,
  tags,
  loading,
  selected,
  pendingTagId,
  onToggle,
}: TagSheetProps) {
  const { colors } = useTheme();
  return (
    <InboxSheet isOpen={isOpen} onClose={onClose} title="برچسب‌ها">
      {loading ? <ActivityIndicator color={colors.link} /> : null}
      {!loading && tags.length === 0 ? (
        <Text className="py-8 text-center text-muted-foreground">
          هنوز برچسبی ندارید. برچسب‌ها را در پنل وب بسازید.
        </Text>
      ) : null}
      {tags.length > 0 ? (
        <RowCard>
          {tags.map((tag) => (
            <TagRow
              key={tag.id}
              tag={tag}
              isOn={selected.includes(tag.id)}
              isPending={tag.id === pendingTagId}
              disabled={pendingTagId !== null}
              onToggle={onToggle}
            />
          ))}
        </RowCard>
      ) : null}
    </InboxSheet>
  );
}

type TagRowProps = Pick<TagSheetProps, "onToggle"> & {
  tag: ConversationTag;
  isOn: boolean;
  isPending: boolean;
  disabled: boolean;
};

function TagRow({
  tag: { id, name, color, conversationCount },
  isOn,
  isPending,
  disabled,
  onToggle,
}: TagRowProps) {
  const { colors, isDark } = useTheme();
  const { fill, ink } = tagColors(color, isDark);
  return (
    <AnimatedPressable
      accessibilityRole="checkbox"
      accessibilityLabel={name}
      aria-checked={isOn}
      aria-busy={isPending}
      disabled={disabled}
      onPress={() => onToggle(id, !isOn)}
      className={ROW}
    >
      <View className="max-w-[55%] rounded-full px-3 py-1" style={{ backgroundColor: fill }}>
        <Text numberOfLines={1} className="font-medium text-[13px]" style={{ color: ink }}>
          {name}
        </Text>
      </View>
      <Text className="flex-1 font-num text-[12px] text-muted-foreground">
        {`${faNumber(conversationCount)} گفتگو`}
      </Text>
      {isPending ? <ActivityIndicator size="small" color={colors.link} /> : <TickBox isOn={isOn} />}
    </AnimatedPressable>
  );
}
