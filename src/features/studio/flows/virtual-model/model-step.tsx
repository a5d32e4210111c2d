/*
 * Shows the preset models in a carousel, with a leading slot for the user's own photo. The step
 * keeps no state: list, selection and photo come from `choices`, and selecting an item writes its
 * id back through `change`. Picking or retrying a photo is handed to the parent.
 */
import { StudioPresetCarousel } from "../presets/studio-preset-carousel";
import { StudioFlowScroll } from "../steps/studio-flow-scroll";
import { StudioFlowStepIntro } from "../steps/studio-flow-step-view";
import type { VirtualModelChoices } from "./use-virtual-model-choice";
import { CUSTOM_MODEL_ID } from "./virtual-model-rules";

type ModelStepProps = {
  choices: VirtualModelChoices;
  onPickPhoto: () => void;
  onRetryPhoto: (localId: string) => void;
};

/** The step in which the user chooses the person who wears the product. */
export function ModelStep({ choices, onPickPhoto, onRetryPhoto }: ModelStepProps) {
  // `choice.modelId` is the resolved selection, not the raw one: before the user chooses anything,
  // it already names the first model in the list, so the carousel has an item to highlight.
  const { library, models, choice, change, customModel } = choices;
  return (
    <StudioFlowScroll>
      <StudioFlowStepIntro
        title="مدل را انتخاب کنید"
        description="محصول روی تن این مدل دیده می‌شود؛ یا عکس مدل خودتان را بگذارید."
      />
      <StudioPresetCarousel
        items={models}
        selectedId={choice.modelId}
        onSelect={(modelId) => change({ modelId })}
        aspectRatio={3 / 4}
        noun="مدل"
        isLoading={library.isLoading}
        isError={library.isError}
        onRetry={() => void library.refetch()}
        leadingSlot={{
          id: CUSTOM_MODEL_ID,
          title: "مدل خودتان",
          description: "یک عکس تمام‌قد و روشن از مدل خودتان.",
          actionLabel: "انتخاب عکس",
          image: customModel,
          onPick: onPickPhoto,
          onRetry: onRetryPhoto,
        }}
        emptyText="هنوز مدلی اضافه نشده است."
      />
    </StudioFlowScroll>
  );
}
