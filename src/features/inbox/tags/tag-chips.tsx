import { memo } from "react";
import { View } from "react-native";
import type { ConversationTag } from "@/domain/inbox/records";
import { faCount } from "@/domain/text/fa-count";
import { PLUS } from "@/domain/text/fa-number";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { tagColors } from "./tag-colors";

export type TagsById = ReadonlyMap<number, ConversationTag>;

type TagChipsProps = { tagIds?: readonly number[] | null; byId: TagsById; max?: number };

/** The tags of a conversation. Renders nothing if there are none. */
export const TagChips = memo(function TagChips({ tagIds, byId, max = 3 }: TagChipsProps) {
  const { isDark } = useTheme();
  const tags = (tagIds ?? []).flatMap((id) => byId.get(id) ?? []);
  if (tags.length === 0) return null;
  return (
    <View
      accessible
      accessibilityLabel={`برچسب‌ها: ${tags.map(({ name }) => name).join("، ")}`}
      className="flex-row-reverse flex-wrap gap-1.5"
    >
      {tags.slice(0, max).map(({ id, name, color }) => {
        const { fill, ink } = tagColors(color, isDark);
        return (
          <View key={id} className={CHIP} style={{ backgroundColor: fill }}>
            <Text numberOfLines={1} className="font-medium text-[11px] leading-[18px]" style={{ color: ink }}>
              {name}
            </Text>
          </View>
        );
      })}
      {tags.length > max ? (
        <View className={`${CHIP} bg-surface-tertiary`}>
          <Text className="font-num-medium text-[11px] leading-[18px]">
            {PLUS + faCount(tags.length - max)}
          </Text>
        </View>
      ) : null}
    </View>
  );
});

const CHIP = "h-[22px] max-w-[120px] justify-center rounded-full px-2";
