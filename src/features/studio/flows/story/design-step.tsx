/*
 * Offers the designs in a carousel with a free text field below, and a way to save a described
 * design for later. The selected id and the text both live in `design`, which the parent owns, so
 * they outlast this step. One text field serves two purposes, depending on whether the custom slot
 * or a listed design is selected.
 */
import Pencil from "lucide-react-native/icons/pencil";
import { StudioFlowNoteInput } from "../../frame/flow-note-input";
import type { StudioPresetSlot } from "../presets/preset-item";
import { StudioPresetCarousel } from "../presets/studio-preset-carousel";
import { StudioFlowScroll } from "../steps/studio-flow-scroll";
import { StudioFlowStepIntro } from "../steps/studio-flow-step-view";
import { SaveDesign } from "./save-design";
import { CUSTOM_STORY_ID } from "./story-rules";
import type { StoryDesign } from "./use-story-design";

/**
 * Its id is the marker that the story rules test for, so selecting this slot through `choose` is
 * enough to switch to a described design.
 */
const OWN_DESIGN: StudioPresetSlot = {
  id: CUSTOM_STORY_ID,
  title: "طرح دلخواه",
  description: "استوری را خودتان توضیح دهید.",
  icon: Pencil,
};

/** The step in which the user chooses or describes the design of the story. */
export function DesignStep({ design, canSave }: { design: StoryDesign; canSave: boolean }) {
  const { query, presets, presetId, brief, setBrief, choose } = design;
  // For a described design the text is the whole description and is required. For a listed design
  // it is an optional change.
  const isCustom = presetId === CUSTOM_STORY_ID;
  return (
    <StudioFlowScroll>
      <StudioFlowStepIntro
        title="طرح استوری"
        description="استوری با سبک این طرح ساخته می‌شود؛ یا طرح دلخواه را توضیح دهید."
      />
      <StudioPresetCarousel
        items={presets.map(({ id, title, previewUrl, tags = [], source }) => ({
          id,
          title,
          imageUrl: previewUrl,
          tags: source === "BUSINESS" ? [...tags, "طرح‌های من"] : tags,
        }))}
        selectedId={presetId}
        onSelect={choose}
        aspectRatio={9 / 16}
        noun="طرح"
        isLoading={query.isLoading}
        isError={query.isError}
        onRetry={() => void query.refetch()}
        customSlot={OWN_DESIGN}
        emptyText="هنوز طرحی اضافه نشده است؛ طرح دلخواه را توضیح دهید."
      />
      <StudioFlowNoteInput
        label={isCustom ? "توضیح استوری" : "تغییر دلخواه (اختیاری)"}
        placeholder={
          isCustom ? "استوری مینیمال با رنگ‌های روشن برای معرفی محصول تازه" : "نکته‌ای که با این طرح فرق دارد"
        }
        value={brief}
        onChangeText={setBrief}
        tall={isCustom}
      />
      <SaveDesign
        isOffered={canSave && isCustom && brief.trim() !== ""}
        brief={brief}
        onSaved={(id) => {
          // Selecting the saved preset ends the custom mode, which also withdraws the offer to
          // save it again.
          choose(id);
          // The description is now part of the preset. If it stayed here, it would be sent a
          // second time as a `prompt` next to the preset's id.
          setBrief("");
        }}
      />
    </StudioFlowScroll>
  );
}
