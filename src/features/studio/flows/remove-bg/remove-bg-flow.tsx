/*
 * Runs background removal for a single product photo: the user picks a photo and a new background,
 * starts the run and then sees the result. The uploads and the chosen mode are combined into one
 * `state`, from which both the blocker and the run input are derived, so the button and the
 * request agree. `useStudioFlow` drives the steps, and the component switches between the photo
 * step and the result on `flow.step`.
 */
import { useState } from "react";
import { StudioFlowChoiceChips } from "../../frame/flow-chips";
import { useStudioUploads } from "../../uploads/use-studio-uploads";
import { useStudioFlow, useStudioOperationConfig } from "../engine/use-studio-flow";
import { useStudioFlowResultStep } from "../result/use-studio-flow-result-step";
import { StudioFlowProductStep } from "../steps/studio-flow-product-step";
import { StudioFlowShell } from "../steps/studio-flow-shell";
import { buildRemoveBgRunInput, getRemoveBgBlocker, type RemoveBgMode } from "./remove-bg-input";

const TITLE = "حذف پس‌زمینه";

/**
 * Shared by the choice chips and the recipe beside the result, so both name a background alike.
 */
const REMOVE_BG_MODE_LABELS = { transparent: "شفاف", white: "سفید" };

/**
 * `as const` keeps the values as literals, so that they fit `RemoveBgMode` when passed to
 * `setMode`.
 */
const MODE_OPTIONS = [
  { value: "transparent", label: REMOVE_BG_MODE_LABELS.transparent },
  { value: "white", label: REMOVE_BG_MODE_LABELS.white, swatch: "#ffffff" },
] as const;

const REMOVE_BG_TIPS = [
  "محصول کامل و بدون برش در کادر باشد.",
  "هرچه لبه‌های محصول از پس‌زمینه جداتر باشد، برش تمیزتر است.",
];

/** Guided flow that makes the background of a product photo transparent or white. */
export function RemoveBgFlow({ launchRunId }: { launchRunId: number | null }) {
  const uploads = useStudioUploads();
  const [mode, setMode] = useState<RemoveBgMode>("transparent");
  const state = { products: uploads.sourceImages, mode, operation: useStudioOperationConfig("REMOVE_BG") };
  const blocker = getRemoveBgBlocker(state);
  const flow = useStudioFlow({
    mode: "REMOVE_BG",
    uploads,
    launchRunId,
    runInput: buildRemoveBgRunInput(state),
    maxProducts: 1,
    restoresChoices: true,
    onRestore({ iterations }) {
      // Takes the first iteration that recorded a mode; if none did, the current choice stays.
      const made = iterations.find(({ removeBgMode }) => removeBgMode)?.removeBgMode;
      if (made) setMode(made);
    },
    stepBlocker: () => blocker,
  });
  // Null until a photo is added; the result step uses it as loading image, fallback and original.
  const photoUrl = uploads.sourceImages[0]?.url ?? null;
  const result = useStudioFlowResultStep({
    flow,
    loadingEffect: { kind: "scan", image: photoUrl, background: mode },
    previewFallback: photoUrl,
    beforeUrl: photoUrl,
    recipe: [
      { key: "product", label: "محصول", value: "۱ عکس", imageUrl: photoUrl },
      { key: "background", label: "پس‌زمینه", value: REMOVE_BG_MODE_LABELS[mode] },
    ],
  });

  // Any step other than the photo step, or no step at all, shows the result.
  // `useStudioFlowResultStep` is called above this branch because hooks must run on every render.
  if (flow.step?.id !== "PRODUCT") {
    return (
      <StudioFlowShell title={TITLE} flow={flow} action={result.action}>
        {result.content}
      </StudioFlowShell>
    );
  }
  return (
    <StudioFlowShell title={TITLE} flow={flow} action={flow.buildAction("حذف پس‌زمینه", blocker)}>
      <StudioFlowProductStep
        flow={flow}
        images={uploads.sourceImages}
        onRetry={uploads.retry}
        title="عکس محصول"
        description="عکسی که پس‌زمینه‌اش باید حذف شود انتخاب کنید."
        tips={REMOVE_BG_TIPS}
        firstChoice={
          <StudioFlowChoiceChips
            label="پس‌زمینه جدید"
            options={MODE_OPTIONS}
            value={mode}
            onChange={setMode}
          />
        }
      />
    </StudioFlowShell>
  );
}
