/*
 * Fetches suggested next steps and lists them in one bordered card under a heading. Tapping a row
 * hands the suggestion's code to `useOpenGoalChat`, which takes over from there.
 */
import { useQuery } from "@tanstack/react-query";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { Pressable, View } from "react-native";
import type { GoalSuggestion } from "@/domain/assistant/goal-records";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { goalChatApi } from "./api";
import { useOpenGoalChat } from "./use-open-goal-chat";

/**
 * Within this minute a remount reuses the cached suggestions instead of fetching them again.
 */
const FRESH_MS = 60_000;

/** Suggests what the shop could do next with the assistant's help. Renders nothing if there are no suggestions. */
export function GoalSuggestionsRow() {
  const openGoalChat = useOpenGoalChat();
  // The empty default covers the time before the first answer and a first fetch that failed, so in
  // both cases the row stays hidden, without a spinner or an error.
  const { data: suggestions = [] } = useQuery({
    queryKey: ["chats", "goal-suggestions"],
    queryFn: goalChatApi.suggestions,
    staleTime: FRESH_MS,
  });
  if (suggestions.length === 0) return null;
  return (
    <View className="gap-2.5">
      <Text accessibilityRole="header" className="px-1 font-bold text-[15px]">
        کارهای بعدی فروشگاهت
      </Text>
      <View className="overflow-hidden rounded-2xl border border-border bg-surface">
        {suggestions.map((suggestion, index) => (
          <SuggestionRow
            key={suggestion.code}
            suggestion={suggestion}
            isFirst={index === 0}
            onPress={() => openGoalChat(suggestion.code)}
          />
        ))}
      </View>
    </View>
  );
}

type SuggestionRowProps = { suggestion: GoalSuggestion; isFirst: boolean; onPress: () => void };

/**
 * Each row draws the separator above itself and the first one skips it, so three suggestions get
 * two lines. The description is passed as the accessibility hint, because the label replaces the
 * row's inner text for screen readers.
 */
function SuggestionRow({ suggestion: { title, description }, isFirst, onPress }: SuggestionRowProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      accessibilityHint={description}
      onPress={onPress}
      className="active:bg-surface-secondary"
    >
      {isFirst ? null : <View className="mx-4 h-px bg-separator" />}
      <View className="flex-row-reverse items-center gap-3 px-4 py-3">
        <View className="flex-1">
          <Text numberOfLines={1} className="font-medium text-[14px]">
            {title}
          </Text>
          <Text numberOfLines={2} className="text-[12px] text-muted-foreground">
            {description}
          </Text>
        </View>
        <Icon as={ChevronLeft} size={18} color="mutedForeground" />
      </View>
    </Pressable>
  );
}
