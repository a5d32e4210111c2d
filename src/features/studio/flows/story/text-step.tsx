/*
 * Renders the story text step from state that its caller owns, so it keeps none itself. The values
 * from `useStoryText` select one of three views: a placeholder, editable fields or a retry button.
 * An edit travels up through `onEdit` as a complete content object and returns as the new
 * `text.content`. The brand chips sit outside that choice, so they stay usable while the text is
 * being written and after an error.
 */
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import WandSparkles from "lucide-react-native/icons/wand-sparkles";
import { Pressable, View } from "react-native";
import Animated, { FadeIn } from "react-native-reanimated";
import { getUserFacingErrorMessage } from "@/core/errors";
import type { StudioSocialContent } from "@/domain/studio/run";
import { Icon } from "@/ui/icon";
import { Bar, LoadingGroup } from "@/ui/list/skeleton";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { StudioFlowToggleChips } from "../../frame/flow-chips";
import { StudioFlowNoteInput } from "../../frame/flow-note-input";
import { StudioFlowScroll } from "../steps/studio-flow-scroll";
import { StudioFlowStepIntro } from "../steps/studio-flow-step-view";
import { STORY_BRAND_OPTIONS, type useStoryBrand } from "./use-story-brand";
import type { StoryText } from "./use-story-text";

type TextStepProps = {
  text: StoryText;
  /**
   * Receives the whole content with one field replaced, not a partial update, so the caller can
   * store it as it is.
   */
  onEdit: (content: StudioSocialContent) => void;
  brand: ReturnType<typeof useStoryBrand>;
  /**
   * Serves both the link below an existing text and the retry button after a failed first attempt.
   */
  onRewrite: () => void;
};

/** The step with the text on the story, its caption, and the shop details to show. */
export function TextStep({ text, onEdit, brand, onRewrite }: TextStepProps) {
  // The order of the checks below matters. Writing comes first, so the fields are hidden during a
  // rewrite and an edit cannot be lost to the reply. With no content and no error, nothing has
  // been written yet, so the placeholder shows before the request starts too. Content is checked
  // before the error: if a rewrite fails, the earlier text stays and the error is not shown.
  const { content, isWriting, error, warning } = text;
  return (
    <StudioFlowScroll>
      <StudioFlowStepIntro
        title="متن استوری"
        description="متن روی استوری و کپشن برای شما نوشته شد؛ هر جا لازم است ویرایش کنید."
      />
      {isWriting || (!content && !error) ? (
        <WritingPlaceholder />
      ) : content ? (
        <Animated.View entering={APPEARS} className="gap-5">
          <ContentFields content={content} onChange={onEdit} />
          {warning ? <Text className="px-5 text-[12px] text-muted-foreground">{warning}</Text> : null}
          <TextLink label="نوشتن دوباره متن" icon={WandSparkles} onPress={onRewrite} />
        </Animated.View>
      ) : (
        <Pressable
          accessibilityRole="button"
          onPress={onRewrite}
          className="mx-5 flex-row-reverse items-center justify-center gap-2 rounded-2xl border border-border bg-surface-secondary px-4 py-6 active:opacity-70"
        >
          <Icon as={RefreshCw} color="mutedForeground" />
          <Text className="shrink text-[13px]">
            {withoutStop(getUserFacingErrorMessage(error, "نوشتن متن ناموفق بود"))}؛ تلاش دوباره
          </Text>
        </Pressable>
      )}
      <StudioFlowToggleChips
        label="روی استوری نمایش داده شود"
        options={STORY_BRAND_OPTIONS}
        values={brand.brand}
        onToggle={brand.toggle}
      />
    </StudioFlowScroll>
  );
}

/**
 * Plays when the fields mount. The placeholder replaces them during a rewrite, so each new text
 * fades in, while typing does not replay the animation.
 */
const APPEARS = FadeIn.duration(MOTION_TIMING.entrance).easing(BRAND_EASING);

/** Removes the final full stop, because the sentence continues. */
const withoutStop = (sentence: string) => sentence.replace(/\.$/, "");

type ContentFieldsProps = {
  content: StudioSocialContent;
  onChange: (content: StudioSocialContent) => void;
};

/**
 * The highlights are an array edited as text with one item per line: ["a", "b"] is shown as "a\nb"
 * and split again on each change. Typing a line break after "b" gives ["a", "b", ""]; dropping the
 * blank item here would remove the break as soon as it is typed. An emptied field gives [""], not
 * an empty array.
 */
const ContentFields = ({ content, onChange }: ContentFieldsProps) => (
  <>
    <StudioFlowNoteInput
      label="عنوان روی استوری"
      placeholder="عنوان کوتاه و گیرا"
      value={content.headline}
      onChangeText={(headline) => onChange({ ...content, headline })}
      singleLine
      maxLength={200}
    />
    <StudioFlowNoteInput
      label="نکته‌ها (هر نکته در یک خط)"
      placeholder="ویژگی‌های مهم محصول"
      value={content.highlights.join("\n")}
      onChangeText={(lines) => onChange({ ...content, highlights: lines.split("\n") })}
    />
    <StudioFlowNoteInput
      label="کپشن"
      placeholder="متنی که زیر استوری یا پست منتشر می‌کنید"
      value={content.caption}
      onChangeText={(caption) => onChange({ ...content, caption })}
      tall
      maxLength={32_000}
    />
  </>
);

const WRITING = "در حال نوشتن متن استوری";

const WritingPlaceholder = () => (
  <LoadingGroup label={WRITING} className="gap-4 px-5">
    <View className="flex-row-reverse items-center gap-2">
      <Icon as={WandSparkles} color="accent" />
      <Text className="font-medium">{WRITING}</Text>
    </View>
    <Bar className="h-12 rounded-xl" />
    <Bar className="h-[76px] rounded-xl" />
    <Bar className="h-28 rounded-xl" />
  </LoadingGroup>
);
