/*
 * Shows the samples as a carousel, with a note field and either colour or ratio chips beneath. The
 * component keeps no state: it reads from the `choice` object and reports changes through its
 * setters, so a restored run shows up here without extra work. What is hidden matches what
 * `buildSampleRunInput` drops, so the user isn't offered an input that would have no effect.
 */
import Pencil from "lucide-react-native/icons/pencil";
import Square from "lucide-react-native/icons/square";
import { PRODUCT_STAGING_COLOR_OPTIONS } from "@/domain/studio/operations";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { StudioFlowChoiceChips } from "../../frame/flow-chips";
import { StudioFlowNoteInput } from "../../frame/flow-note-input";
import type { StudioPresetSlot } from "../presets/preset-item";
import { StudioPresetCarousel } from "../presets/studio-preset-carousel";
import { StudioFlowScroll } from "../steps/studio-flow-scroll";
import { StudioFlowStepIntro } from "../steps/studio-flow-step-view";
import { sampleAspectRatio } from "./aspect-ratio";
import { BLANK_SAMPLE_ID, CUSTOM_SAMPLE_ID } from "./sample-choices";
import { SAMPLE_FLOW_TEXTS } from "./sample-flow-texts";
import type { SampleChoice } from "./use-sample-choice";

/**
 * The ratios offered for a banner, from widest to tallest. If a run or sample has a studio ratio
 * that is not listed here, it still applies, but no chip stands for it.
 */
const SAMPLE_RATIO_CHOICES = ["3:1", "16:9", "3:2", "1:1", "4:5", "2:3", "9:16"] as const;

/**
 * "NONE" is not a colour that could be painted, so its chip gets no swatch.
 */
const COLOR_CHIPS = PRODUCT_STAGING_COLOR_OPTIONS.map(({ value, label }) => ({
  value,
  label,
  swatch: value === "NONE" ? undefined : value,
}));

/**
 * Stands in for the server's white sample. Its id makes the choice hook and the run builder treat
 * it as a stage without prompt, colour or reference.
 */
const WHITE_STAGE: StudioPresetSlot = {
  id: BLANK_SAMPLE_ID,
  title: "صحنه سفید",
  description: "فقط محصول روی زمینه سفید، با سایه طبیعی.",
  icon: Square,
};

/** Tags without Persian letters are meant for the app, not for users. */
const isForUser = (tag: string) => /[\u0600-\u06ff]/.test(tag);

/** The step in which the user chooses or describes the scene or design. */
export function SampleStep({ choice }: { choice: SampleChoice }) {
  const { state, operations, blankCard } = choice;
  const { mode, examples, sampleId, prompt } = state;
  const texts = SAMPLE_FLOW_TEXTS[mode];
  // Decides three things below: the fallback shape, whether a white stage may be offered, and
  // whether colours or ratios are shown.
  const isStaging = mode === "PRODUCT_STAGING";
  const isCustom = sampleId === CUSTOM_SAMPLE_ID;
  // The first example with a known size sets the shape of all carousel items: 2400 by 1000 gives
  // 2.4. Without one, a staging falls back to a square and a banner to 3.
  const sized = examples.find(({ width, height }) => width && height);
  // The app's white stage hides the note, because its prompt is never sent. The server's white
  // sample keeps the note but hides the colours, since for it just the colour is dropped. The
  // app's slot is left out once the server has such a sample, so that the white scene doesn't
  // appear twice.
  return (
    <StudioFlowScroll>
      <StudioFlowStepIntro title={texts.sampleTitle} description={texts.sampleDescription} />
      <StudioPresetCarousel
        items={examples.map(({ id, name, previewUrl, tags }) => ({
          id,
          title: name,
          imageUrl: previewUrl,
          tags: tags.filter(isForUser),
        }))}
        selectedId={sampleId}
        onSelect={choice.choose}
        aspectRatio={sized ? sized.width / sized.height : isStaging ? 1 : 3}
        noun={texts.noun}
        isLoading={operations.isLoading}
        isError={operations.isError}
        onRetry={() => void operations.refetch()}
        customSlot={{
          id: CUSTOM_SAMPLE_ID,
          title: "طرح دلخواه",
          description: texts.customDescription,
          icon: Pencil,
        }}
        leadingSlot={isStaging && !blankCard ? WHITE_STAGE : undefined}
        emptyText="هنوز نمونه‌ای اضافه نشده است؛ طرح دلخواه را توضیح دهید."
      />
      {sampleId === BLANK_SAMPLE_ID ? null : (
        <StudioFlowNoteInput
          label={isCustom ? texts.customLabel : "تغییر دلخواه (اختیاری)"}
          placeholder={isCustom ? texts.customPlaceholder : "نکته‌ای که با این نمونه فرق دارد"}
          value={prompt}
          onChangeText={choice.setPrompt}
          tall={isCustom}
        />
      )}
      {choice.isWhiteStage ? null : isStaging ? (
        <StudioFlowChoiceChips
          label="رنگ غالب پس‌زمینه"
          options={COLOR_CHIPS}
          value={state.color}
          onChange={choice.setColor}
        />
      ) : (
        <RatioChips choice={choice} />
      )}
    </StudioFlowScroll>
  );
}

/**
 * Shown for banners alone, as a staging has a fixed ratio.
 */
function RatioChips({ choice: { card, aspectRatio, setAspectRatio } }: { choice: SampleChoice }) {
  // Null without a card, so no chip is marked as the sample's. For a card of 800 by 1000 without a
  // stated ratio, the 4:5 chip gets the mark, even after the user has picked another one.
  const ofSample = card && sampleAspectRatio(card);
  return (
    <StudioFlowChoiceChips
      label="نسبت تصویر"
      options={SAMPLE_RATIO_CHOICES.map((value) => ({
        value,
        label: `${convertEnglishToPersian(value)}${value === ofSample ? " · مثل نمونه" : ""}`,
      }))}
      value={aspectRatio}
      onChange={setAspectRatio}
    />
  );
}
