/*
 * Shows the settings for a banner: a sample, a ratio and a prompt. The sample and the prompt are
 * written to the options, while the ratio sits beside the options in the editor's work. Picking a
 * sample also clears the chosen ratio, so the controls are not independent of each other.
 */
import PenLine from "lucide-react-native/icons/pen-line";
import { Pressable, View } from "react-native";
import { STUDIO_NO_SAMPLE_ID } from "@/domain/studio/operations";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { Text } from "@/ui/text";
import { EDITOR_ASPECT_RATIO_OPTIONS } from "../editor-ratio";
import { PromptInput, SectionLabel } from "./fields";
import { SampleChoice } from "./sample-choice";
import type { SettingsProps } from "./settings-panel";
import { NO_SAMPLE_THUMB, thumbOfExample } from "./thumb-item";

/**
 * The sample list starts with NO_SAMPLE_THUMB, so the user can go without a sample even before the
 * operation's cards have loaded. The controls are disabled during a run.
 */
export function BannerSettings({ editor }: SettingsProps) {
  const { work, change, setOptions, operation, operations, isGenerating } = editor;
  const { selectedBannerExampleId, bannerPrompt } = work.options;
  // Without a sample, the text has to describe the whole design, so the placeholder asks for it.
  // With a sample, it is marked as optional. Only the placeholder depends on this flag.
  const isOwn = selectedBannerExampleId === STUDIO_NO_SAMPLE_ID;
  return (
    <>
      <SampleChoice
        label="طرح بنر"
        items={[NO_SAMPLE_THUMB, ...(operation?.exampleCards ?? []).map(thumbOfExample)]}
        selectedId={selectedBannerExampleId}
        onSelect={(id) => {
          // Two calls, because the ratio is not one of the options. If the second were left out, a
          // 3:1 chosen earlier would stay in force for a new sample of 2:3.
          setOptions({ selectedBannerExampleId: id });
          // Null resets the aspect ratio to that of the new sample.
          change({ aspectRatio: null });
        }}
        icon={PenLine}
        emptyLabel="نمونه‌ای در دسترس نیست."
        disabled={isGenerating}
        browserTitle="نمونه‌های بنر"
        imageAspectRatio={2}
        query={operations}
      />
      <RatioChips editor={editor} />
      <PromptInput
        placeholder={isOwn ? "طرح دلخواه بنر را توصیف کنید" : "راهنمای تکمیلی (اختیاری)"}
        value={bannerPrompt}
        onChangeText={(text) => setOptions({ bannerPrompt: text })}
        disabled={isGenerating}
      />
    </>
  );
}

/**
 * Uses the editor's `aspectRatio` and not `work.aspectRatio`, which is null as long as the user
 * has not chosen. A tap stores the ratio as the user's own choice.
 */
function RatioChips({ editor: { aspectRatio, change, isGenerating } }: SettingsProps) {
  return (
    <View className="flex-row-reverse items-center justify-between">
      <SectionLabel label="نسبت تصویر" />
      <View className="flex-row-reverse gap-2">
        {EDITOR_ASPECT_RATIO_OPTIONS.map((ratio) => {
          // Compares the plain values. Persian digits are used only for the label and the text, so
          // the chip for "3:1" still stores "3:1".
          const isSelected = ratio === aspectRatio;
          return (
            <Pressable
              key={ratio}
              accessibilityRole="button"
              accessibilityLabel={`نسبت ${convertEnglishToPersian(ratio)}`}
              aria-selected={isSelected}
              disabled={isGenerating}
              onPress={withSelection(() => change({ aspectRatio: ratio }))}
              className={cn(
                "h-10 min-w-12 items-center justify-center rounded-full border px-3",
                isSelected ? "border-accent bg-accent" : "border-border bg-surface-tertiary",
              )}
            >
              <Text className={cn("font-medium text-[12px]", isSelected && "text-accent-foreground")}>
                {convertEnglishToPersian(ratio)}
              </Text>
            </Pressable>
          );
        })}
      </View>
    </View>
  );
}
