/*
 * Wires the sample flow together and renders its current step. Uploaded photos feed the choice
 * hook, whose state is turned into run input for the flow engine; the engine in turn feeds the
 * result step. A restored run travels the other way, from the engine through
 * `restoreSampleChoices` into the choice hook. The hooks must stay in this order because each
 * takes values from the ones before it.
 */
import Images from "lucide-react-native/icons/images";
import { useStudioUploads } from "../../uploads/use-studio-uploads";
import { useStudioFlow } from "../engine/use-studio-flow";
import { useStudioFlowResultStep } from "../result/use-studio-flow-result-step";
import { StudioFlowProductStep } from "../steps/studio-flow-product-step";
import { StudioFlowShell } from "../steps/studio-flow-shell";
import { ratioValue } from "./aspect-ratio";
import { restoreSampleChoices } from "./restore-sample-choices";
import {
  BLANK_SAMPLE_ID,
  buildSampleRunInput,
  getSampleStepBlocker,
  SAMPLE_FLOW_LABELS,
  type SampleFlowMode,
} from "./sample-choices";
import { SAMPLE_FLOW_TEXTS } from "./sample-flow-texts";
import { SampleStep } from "./sample-step";
import { useSampleChoice } from "./use-sample-choice";

type SampleFlowProps = { mode: SampleFlowMode; launchExampleId: string | null; launchRunId: number | null };

/** Guided flow that puts a product into a scene or onto a banner, based on a sample or the user's own description. */
export function SampleFlow({ mode, launchExampleId, launchRunId }: SampleFlowProps) {
  const texts = SAMPLE_FLOW_TEXTS[mode];
  const uploads = useStudioUploads();
  const choice = useSampleChoice({ mode, products: uploads.sourceImages, launchExampleId });
  const { state, card, aspectRatio } = choice;
  // The run input is rebuilt on each render, so it follows the latest choices and is null while
  // something blocks the SAMPLE step.
  const flow = useStudioFlow({
    mode,
    uploads,
    launchRunId,
    runInput: buildSampleRunInput(state),
    maxProducts: 1,
    restoresChoices: true,
    // Stored text is split back into prompt, colour and ratio here, as the run keeps no separate
    // record of them.
    onRestore: (run) => choice.restore(restoreSampleChoices(run, mode)),
    stepBlocker: (step) => getSampleStepBlocker(step, state),
  });

  const photoUrl = uploads.sourceImages[0]?.url ?? null;
  // Null for a custom description and for the app's own white stage, as neither has a card. The
  // recipe then falls back to a fixed name.
  const previewUrl = card?.previewUrl ?? null;
  // The banner effect needs a number for its shape, so "3:1" becomes 3. The staging effect takes
  // no ratio.
  const result = useStudioFlowResultStep({
    flow,
    loadingEffect:
      mode === "PRODUCT_STAGING"
        ? { kind: "scene", scene: previewUrl, product: photoUrl }
        : { kind: "layout", background: previewUrl, product: photoUrl, aspectRatio: ratioValue(aspectRatio) },
    previewFallback: photoUrl,
    beforeUrl: photoUrl,
    recipe: [
      { key: "product", label: "محصول", value: "۱ عکس", imageUrl: photoUrl },
      {
        key: "sample",
        label: texts.noun,
        value: card?.name ?? (state.sampleId === BLANK_SAMPLE_ID ? "صحنه سفید" : "طرح دلخواه"),
        imageUrl: previewUrl,
      },
    ],
    changeAction: {
      key: "sample",
      label: texts.changeLabel,
      icon: Images,
      onPress: () => flow.goToStep("SAMPLE"),
    },
  });

  // No current step is treated as the result, so the last branch of both conditionals below
  // handles it.
  const step = flow.step?.id ?? "RESULT";
  // On PRODUCT this reports photo problems alone; on SAMPLE it also covers the sample and the
  // operation's availability.
  const blocker = getSampleStepBlocker(step, state);
  // Must branch on the same step ids as the content below, or the button would belong to another
  // step than the one on screen.
  const action =
    step === "PRODUCT"
      ? flow.nextAction(texts.nextLabel, blocker)
      : step === "SAMPLE"
        ? flow.buildAction(texts.buildLabel, blocker)
        : result.action;
  return (
    <StudioFlowShell title={SAMPLE_FLOW_LABELS[mode]} flow={flow} action={action}>
      {step === "PRODUCT" ? (
        <StudioFlowProductStep
          flow={flow}
          images={uploads.sourceImages}
          onRetry={uploads.retry}
          title="عکس محصول"
          description={texts.productDescription}
          tips={texts.tips}
        />
      ) : step === "SAMPLE" ? (
        <SampleStep choice={choice} />
      ) : (
        result.content
      )}
    </StudioFlowShell>
  );
}
