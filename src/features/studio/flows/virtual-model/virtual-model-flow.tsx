/*
 * Joins uploads, choices and the flow engine into the steps product, model, pose, scene and
 * result. On each render the current photos and choices are gathered into one `input`, from which
 * both the run request and the step blockers are derived. The engine reports restored runs, picked
 * model photos and started builds back to `choices`. The switch at the end draws only the current
 * step; the hooks all run before it, so their order stays the same from step to step.
 */
import UserRound from "lucide-react-native/icons/user-round";
import { faNumber } from "@/domain/text/fa-number";
import { StudioFlowNoteInput } from "../../frame/flow-note-input";
import { useStudioUploads } from "../../uploads/use-studio-uploads";
import { useStudioFlow, useStudioOperationConfig } from "../engine/use-studio-flow";
import { StudioPresetGrid } from "../presets/studio-preset-grid";
import { useStudioFlowResultStep } from "../result/use-studio-flow-result-step";
import { StudioFlowProductStep } from "../steps/studio-flow-product-step";
import { StudioFlowScroll } from "../steps/studio-flow-scroll";
import { StudioFlowShell } from "../steps/studio-flow-shell";
import { StudioFlowStepIntro } from "../steps/studio-flow-step-view";
import { ModelStep } from "./model-step";
import { useVirtualModelChoice } from "./use-virtual-model-choice";
import {
  buildVirtualModelRunInput,
  CUSTOM_MODEL_ID,
  getVirtualModelStepBlocker,
  VIRTUAL_MODEL_MAX_PRODUCT_PHOTOS,
  type VirtualModelFlowInput,
} from "./virtual-model-rules";

const TIPS = [
  "لباس را صاف پهن کنید و از روبه‌رو عکسی کامل از آن بگیرید.",
  "با عکس پشت یا جزئیات، لباس روی تن مدل به اصل آن نزدیک‌تر می‌شود.",
];

type VirtualModelFlowProps = { launchModelId: string | null; launchRunId: number | null };

/** Guided flow for a picture of a person who wears the product. */
export function VirtualModelFlow({ launchModelId, launchRunId }: VirtualModelFlowProps) {
  const uploads = useStudioUploads();
  const photos = uploads.sourceImages;
  const choices = useVirtualModelChoice(launchModelId, uploads);
  const { library, models, poses, backgrounds, choice, change, customModel } = choices;
  // Shared by `buildVirtualModelRunInput` and `getVirtualModelStepBlocker`, so the request and the
  // blockers judge the same choices.
  const input: VirtualModelFlowInput = {
    products: photos,
    choice,
    customModel,
    models,
    poses,
    backgrounds,
    operation: useStudioOperationConfig("VIRTUAL_MODEL"),
  };
  // The flow counts as settled only once the preset library is no longer loading, because the
  // selected model, pose and scene are resolved against its lists.
  const flow = useStudioFlow({
    mode: "VIRTUAL_MODEL",
    uploads,
    launchRunId,
    runInput: buildVirtualModelRunInput(input),
    maxProducts: VIRTUAL_MODEL_MAX_PRODUCT_PHOTOS,
    restoresChoices: true,
    isSettled: !library.isLoading,
    onRestore: choices.restore,
    // Uploading a photo does not select it by itself. Without this change, a preset would stay
    // selected although the user has just supplied their own model.
    onModelPicked: () => change({ modelId: CUSTOM_MODEL_ID }),
    onBuildStarted: choices.recordUse,
    stepBlocker: (step) => getVirtualModelStepBlocker(step, input),
  });

  // Gives undefined if the list is empty or lacks the id; the summary then leaves that entry out.
  const chosen = (list: typeof models, wanted: string) => list.find(({ id }) => id === wanted);
  // The user's own model is not in `models`, so it gets an entry of its own. Its title is set even
  // before the photo has a URL, which keeps the model in the summary without a picture.
  const [model, pose, scene] = [
    choice.modelId === CUSTOM_MODEL_ID
      ? { title: "مدل خودتان", imageUrl: customModel?.url ?? null }
      : chosen(models, choice.modelId),
    chosen(poses, choice.poseId),
    chosen(backgrounds, choice.backgroundId),
  ];
  // The first photo stands for the product in the loading effect, the preview, the comparison and
  // the summary, even if there are several.
  const photoUrl = photos[0]?.url ?? null;
  // Entries with an empty value are filtered out of the recipe. With two photos, a model and a
  // scene but no pose, it has three entries: product, model and scene.
  const result = useStudioFlowResultStep({
    flow,
    loadingEffect: { kind: "scene", scene: model?.imageUrl ?? null, product: photoUrl },
    previewFallback: photoUrl,
    beforeUrl: photoUrl,
    recipe: [
      {
        key: "product",
        label: "محصول",
        value: photos.length > 0 ? `${faNumber(photos.length)} عکس` : "",
        imageUrl: photoUrl,
      },
      { key: "model", label: "مدل", value: model?.title ?? "", imageUrl: model?.imageUrl },
      { key: "pose", label: "ژست", value: pose?.title ?? "", imageUrl: pose?.imageUrl },
      { key: "scene", label: "صحنه", value: scene?.title ?? "", imageUrl: scene?.imageUrl },
    ].filter(({ value }) => value),
    changeAction: {
      key: "model",
      label: "تغییر مدل",
      icon: UserRound,
      onPress: () => flow.goToStep("MODEL"),
    },
  });

  const shell = { title: "مدل مجازی", flow };
  // Poses and scenes come from the same library query as the models, so a retry in either grid
  // reloads all three lists.
  const grid = {
    aspectRatio: 3 / 4,
    isLoading: library.isLoading,
    isError: library.isError,
    onRetry: () => void library.refetch(),
  };
  // When the engine has no current step, the result is shown through the default case.
  const step = flow.step?.id ?? "RESULT";
  const blocker = getVirtualModelStepBlocker(step, input);
  switch (step) {
    case "PRODUCT":
      return (
        <StudioFlowShell {...shell} action={flow.nextAction("انتخاب مدل", blocker)}>
          <StudioFlowProductStep
            flow={flow}
            images={photos}
            onRetry={uploads.retry}
            title="عکس‌های محصول"
            description="یک تا سه عکس از لباس یا محصولی که مدل می‌پوشد انتخاب کنید."
            tips={TIPS}
          />
        </StudioFlowShell>
      );
    case "MODEL":
      return (
        <StudioFlowShell {...shell} action={flow.nextAction("انتخاب ژست", blocker)}>
          <ModelStep
            choices={choices}
            onPickPhoto={() => flow.openPicker("MODEL")}
            onRetryPhoto={uploads.retry}
          />
        </StudioFlowShell>
      );
    case "POSE":
      return (
        <StudioFlowShell {...shell} action={flow.nextAction("انتخاب صحنه", blocker)}>
          <StudioFlowScroll>
            <StudioFlowStepIntro title="ژست مدل" description="مدل در عکس این‌طور می‌ایستد." />
            <StudioPresetGrid
              {...grid}
              items={poses}
              selectedId={choice.poseId}
              onSelect={(poseId) => change({ poseId })}
              emptyText="ژستی برای انتخاب نیست؛ استودیو خودش ژست مناسبی می‌سازد."
            />
          </StudioFlowScroll>
        </StudioFlowShell>
      );
    // The last step before the result, so its button starts the build instead of moving on. The
    // optional note is kept in `choice` with the presets.
    case "SCENE":
      return (
        <StudioFlowShell {...shell} action={flow.buildAction("ساخت تصویر", blocker)}>
          <StudioFlowScroll>
            <StudioFlowStepIntro title="صحنه عکس" description="عکس در این فضا گرفته می‌شود." />
            <StudioPresetGrid
              {...grid}
              items={backgrounds}
              selectedId={choice.backgroundId}
              onSelect={(backgroundId) => change({ backgroundId })}
              emptyText="صحنه‌ای برای انتخاب نیست؛ استودیو خودش فضای مناسبی می‌سازد."
            />
            <StudioFlowNoteInput
              label="نکته دلخواه (اختیاری)"
              placeholder="مثلاً آستین‌ها بالا باشد"
              value={choice.note}
              onChangeText={(note) => change({ note })}
            />
          </StudioFlowScroll>
        </StudioFlowShell>
      );
    // Both the content and the button come from `useStudioFlowResultStep`, so the blocker computed
    // above is not used here.
    default:
      return (
        <StudioFlowShell {...shell} action={result.action}>
          {result.content}
        </StudioFlowShell>
      );
  }
}
