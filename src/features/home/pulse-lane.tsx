/*
 * Shows a short list of the assistant's suggestions, each with a reason that can be unfolded, and
 * carries out the one that is tapped. The lane holds which reason is open, so the suggestions
 * themselves stay stateless. Tapping a suggestion follows its action if it has one and otherwise
 * starts a chat with its prompt. Showing, unfolding and tapping are each reported to analytics.
 */
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import CircleQuestionMark from "lucide-react-native/icons/circle-question-mark";
import Sparkles from "lucide-react-native/icons/sparkles";
import { Fragment, useEffect, useRef, useState } from "react";
import { Pressable, View } from "react-native";
import { canOpenHref } from "@/core/access/permission-checks";
import { dataAge } from "@/domain/home/ages";
import { PULSE_MAX_SUGGESTIONS } from "@/domain/home/attention-contract";
import type { HomePulse, PulseSuggestion } from "@/domain/home/attention-queue";
import { startAssistant } from "@/features/assistant/start-assistant";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { Toast } from "@/ui/toast";
import { followAction, NO_ASSISTANT } from "./follow-action";
import { Hairline, HomeCard } from "./home-section";
import { trackHome } from "./track-home";

/** The assistant's suggestions. The user can expand the reason for each. */
export function PulseLane({ pulse }: { pulse: HomePulse | undefined }) {
  // A single id rather than a flag for each suggestion, so opening one reason closes the one that
  // was open.
  const [explainedId, setExplainedId] = useState<PulseSuggestion["id"] | null>(null);
  // Cut to the limit before reporting, so the count and ids sent to analytics match what is on
  // screen.
  const suggestions = (pulse?.suggestions ?? []).slice(0, PULSE_MAX_SUGGESTIONS);
  // Must stay above the early return, since hooks have to run at each render. It ignores an empty
  // list by itself.
  useShownReport(pulse?.generatedAt, suggestions);
  if (suggestions.length === 0) return null;

  const toggleEvidence = (id: PulseSuggestion["id"]) => {
    haptic.selection();
    // Only opening is reported. With "a" open, a tap on "b" reports "b" and switches to it; a
    // second tap on "b" reports nothing and sets the id to null.
    if (id !== explainedId) trackHome("home_pulse_evidence", { id });
    setExplainedId(id === explainedId ? null : id);
  };
  return (
    <HomeCard>
      <View className="flex-row-reverse items-center gap-2 px-4 pt-3.5 pb-1">
        <Icon as={Sparkles} size={ICON_SIZE.sm} color="mutedForeground" />
        <Text className="font-medium text-[13px] text-muted-foreground">پیشنهادهای دستیار</Text>
      </View>
      {suggestions.map((suggestion, index) => (
        <Fragment key={suggestion.id}>
          {index > 0 ? <Hairline /> : null}
          <Suggestion
            suggestion={suggestion}
            isExplained={suggestion.id === explainedId}
            onToggleEvidence={() => toggleEvidence(suggestion.id)}
          />
        </Fragment>
      ))}
      <Text
        numberOfLines={2}
        maxFontSizeMultiplier={1.4}
        className="px-4 pt-1 pb-3.5 text-[12px] text-muted-foreground"
      >
        {`این پیشنهادها را دستیار بر پایهٔ داده‌های ${dataAge(pulse?.generatedAt) || "اخیر"} ساخته است`}
      </Text>
    </HomeCard>
  );
}

/** Reports to analytics that suggestions were shown: once for each generated set, not at each render. */
function useShownReport(generatedAt: string | undefined, suggestions: PulseSuggestion[]) {
  // A ref, because remembering the last reported set needs no rerender. It starts out undefined at
  // each mount, so a remounted lane reports the same set again.
  const reported = useRef<string>(undefined);
  const count = suggestions.length;
  // The suggestions array is new at each render and would rerun the effect every time. The joined
  // string compares by value, so ["a", "b"] gives "a,b" until the ids really change.
  const ids = suggestions.map(({ id }) => id).join(",");
  useEffect(() => {
    // The generation time identifies a set: a refetch that returns the same time isn't reported
    // again, even if its ids differ.
    if (!generatedAt || count === 0 || generatedAt === reported.current) return;
    reported.current = generatedAt;
    trackHome("home_pulse_shown", { count, ids });
  }, [generatedAt, count, ids]);
}

/**
 * The tap is reported before anything else, so it counts even when following it fails. An action
 * wins over the prompt, which is then handed along to followAction. With neither, nothing further
 * happens.
 */
async function followSuggestion({ id, title, action, assistantPrompt }: PulseSuggestion) {
  trackHome("home_pulse_tap", { id, has_action: action !== undefined });
  const assistantTitle = `پیشنهاد: ${title}`;
  if (action) {
    await followAction(action, { assistantPrompt, assistantTitle });
    return;
  }
  if (!assistantPrompt) return;
  haptic.impact();
  // Access to the chat is checked first, so a user without it gets an explanation instead of a
  // failed start. The error toast appears when startAssistant resolves to a falsy value.
  if (!canOpenHref("/chat")) {
    Toast.show({ type: "info", text1: NO_ASSISTANT });
  } else if (!(await startAssistant({ prompt: assistantPrompt, title: assistantTitle }))) {
    Toast.show({ type: "error", text1: "خطا", text2: "شروع گفتگو با دستیار انجام نشد" });
  }
}

type SuggestionProps = { suggestion: PulseSuggestion; isExplained: boolean; onToggleEvidence: () => void };

function Suggestion({ suggestion, isExplained, onToggleEvidence }: SuggestionProps) {
  const { title, evidence, action, assistantPrompt } = suggestion;
  // An empty action label falls through to the assistant's wording, which needs a prompt. Without
  // either, the verb is undefined and the title is drawn as plain text that can't be tapped; the
  // button for the reason remains.
  const verb = action?.label || (assistantPrompt ? "با دستیار" : undefined);
  const titleText = (
    <Text numberOfLines={2} maxFontSizeMultiplier={1.4} className="min-w-0 flex-1 font-num-medium">
      {title}
    </Text>
  );
  return (
    <View className="gap-2 px-4 py-3">
      {verb ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={title}
          accessibilityHint={verb}
          onPress={() => void followSuggestion(suggestion)}
          className="-my-2 min-h-10 flex-row-reverse items-center gap-3 active:opacity-70"
        >
          {titleText}
          <View className="flex-row-reverse items-center gap-1">
            <Text maxFontSizeMultiplier={1.2} className="font-medium text-[13px] text-link">
              {verb}
            </Text>
            <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />
          </View>
        </Pressable>
      ) : (
        titleText
      )}
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="چرا این پیشنهاد داده شده است"
        accessibilityHint={evidence}
        aria-expanded={isExplained}
        onPress={onToggleEvidence}
        className="-my-1.5 min-h-10 justify-center self-end active:opacity-70"
      >
        <View className="flex-row-reverse items-center gap-1 rounded-full bg-surface-secondary px-2.5 py-1">
          <Icon as={CircleQuestionMark} size={ICON_SIZE.xs} color="mutedForeground" />
          <Text className="text-[12px] leading-[18px] text-muted-foreground">چرا؟</Text>
        </View>
      </Pressable>
      {isExplained ? (
        <View className="rounded-[10px] bg-surface-secondary px-3 py-2.5">
          <Text maxFontSizeMultiplier={1.4} className="font-num text-[13px]">
            {evidence}
          </Text>
        </View>
      ) : null}
    </View>
  );
}
