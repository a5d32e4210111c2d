import { useFocusEffect, useLocalSearchParams, useNavigation } from "expo-router";
import ArrowLeft from "lucide-react-native/icons/arrow-left";
import Sparkles from "lucide-react-native/icons/sparkles";
import { useCallback, useEffect, useReducer, useRef, useState } from "react";
import { BackHandler } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import { STUDIO_FLOW_STEPS, type StudioFlowStep } from "@/domain/studio/flow-steps";
import type { MobileStudioOperationType, StudioOperationType } from "@/domain/studio/operations";
import type { StudioRun, StudioRunInput } from "@/domain/studio/run";
import { useFormExit } from "@/ui/form/use-form-exit";
import { haptic } from "@/ui/haptic";
import { useBrowserBack } from "@/ui/in-front";
import type { StudioFlowAction } from "../../frame/studio-flow-footer";
import { useStudioOperations } from "../../operations";
import { useStudioLeaveNotice } from "../../runs/use-studio-leave-notice";
import type { StudioUploads } from "../../uploads/use-studio-uploads";
import { studioLeaveWords } from "../leave-words";
import { canVisit, firstPlace, moveTo } from "./flow-steps";
import { usePhotoPicker } from "./use-photo-picker";
import { useRestoredRun } from "./use-restored-run";
import { useResultFile } from "./use-result-file";
import { useStudioFlowRun } from "./use-studio-flow-run";

/** Returns the server's settings for an operation; undefined until they have loaded, or if the server has none. */
export const useStudioOperationConfig = (type: StudioOperationType) =>
  useStudioOperations().data?.find(({ operationType }) => operationType === type);

type StudioFlowOptions = {
  mode: MobileStudioOperationType;
  steps?: readonly StudioFlowStep[];
  uploads: StudioUploads;
  /** The run that the flow was opened with; null for a new one. */
  launchRunId: number | null;
  /** Input of a run with the current choices; null while something is missing. */
  runInput: StudioRunInput | null;
  maxProducts: number;
  /**
   * True if `onRestore` restores the choices of the opened run, so that no new run is needed until the user changes
   * them.
   */
  restoresChoices?: boolean;
  /** False while choices still depend on something that is loading. */
  isSettled?: boolean;
  onRestore?: (run: StudioRun) => void;
  onModelPicked?: () => void;
  onBuildStarted?: (input: StudioRunInput) => void;
  /** Returns why the user cannot continue from a step yet, or null. */
  stepBlocker?: (step: string) => string | null;
};

export const NO_PERMISSION = "شما اجازه ساخت تصویر تازه را ندارید.";

const NO_STEPS: readonly StudioFlowStep[] = [];

/** State and actions that all guided flows share: steps, photos, the run, and leaving the flow. */
export function useStudioFlow({
  mode,
  steps = mode === "SOCIAL_CONTENT" ? NO_STEPS : STUDIO_FLOW_STEPS[mode],
  uploads,
  launchRunId,
  runInput,
  maxProducts,
  restoresChoices = false,
  isSettled = true,
  onRestore,
  onModelPicked,
  onBuildStarted,
  stepBlocker,
}: StudioFlowOptions) {
  const navigation = useNavigation<{ setParams: (params: { sourceProductId: undefined }) => void }>();
  const last = steps.length - 1;
  const [place, move] = useReducer(moveTo, firstPlace(launchRunId === null ? 0 : Math.max(0, last)));
  const goTo = (to: number) => move({ to, last });
  const build = useStudioFlowRun(launchRunId);
  const { run, phase } = build;
  useStudioLeaveNotice(run);
  useSuccessHaptic(phase, run?.latestOutputAsset?.id);
  useLaunchPhoto(launchRunId, uploads);

  const order = runInput && JSON.stringify(runInput);
  const [builtOrder, setBuiltOrder] = useState<string | null>(null);
  const isRestored = useRestoredRun({ launchRunId, run, setPhotos: uploads.setSourceImages, onRestore });
  const awaitsRestored = useRef(launchRunId !== null && restoresChoices);
  useEffect(() => {
    if (!awaitsRestored.current || !isRestored || !isSettled || !order) return;
    awaitsRestored.current = false;
    setBuiltOrder(order);
  }, [isRestored, isSettled, order]);
  const isBuilt = build.runId !== null && order !== null && order === builtOrder;

  const { unknown, can } = usePermissions();
  const mayCreate = unknown || can("studio.create");
  const hasPhotos = uploads.sourceImages.length > 0 || uploads.model !== null;
  // Until the input of an opened run is known (`builtOrder`), the choices count as unchanged.
  const isChanged = build.runId === null || (builtOrder !== null && !isBuilt);
  const exit = useFormExit({
    isUnsaved: phase === "submitting" || (hasPhotos && isChanged),
    words: studioLeaveWords(phase === "submitting"),
    onDiscard: uploads.clear,
    fallback: "/studio",
  });
  const isMidway = place.index > 0 && place.index < last;
  useSystemBack(isMidway ? place.index - 1 : null, goTo);

  const startBuild = async () => {
    if (!runInput) return;
    haptic.impact();
    awaitsRestored.current = false;
    setBuiltOrder(order);
    goTo(last);
    if (await build.start(runInput)) return onBuildStarted?.(runInput);
    if (phase !== "COMPLETED") return;
    // The request failed, and the earlier picture is shown again. So restore the earlier `builtOrder`, and return to
    // the step from which the user started the build.
    setBuiltOrder(builtOrder);
    goTo(place.index);
  };

  const outputUrl = run?.latestOutputAsset?.url ?? null;
  return {
    steps,
    step: steps[place.index] ?? null,
    stepIndex: place.index,
    direction: place.direction,
    goTo,
    canVisitStep: (index: number) =>
      canVisit(index, {
        place,
        last,
        isBuilt,
        isBlocked: (one) => Boolean(stepBlocker?.(steps[one].id)),
      }),
    goToStep: (id: StudioFlowStep["id"]) => goTo(steps.findIndex((step) => step.id === id)),
    handleBack: () => (isMidway ? goTo(place.index - 1) : exit.close()),
    exitQuestion: exit.question,
    operation: useStudioOperationConfig(mode),
    build,
    mayCreate,
    runInput,
    startBuild: () => void startBuild(),
    /** Begins again with another product and the same choices. */
    startNextProduct() {
      // The next picture must not be added to the product whose form opened the studio.
      navigation.setParams({ sourceProductId: undefined });
      uploads.setSourceImages([]);
      build.reset();
      awaitsRestored.current = false;
      setBuiltOrder(null);
      move("restart");
    },
    nextAction: (label: string, hint: string | null): StudioFlowAction => ({
      label,
      icon: ArrowLeft,
      disabled: hint !== null,
      hint,
      onPress() {
        haptic.impact();
        goTo(place.index + 1);
      },
    }),
    buildAction: (label: string, hint: string | null): StudioFlowAction =>
      isBuilt
        ? { label: "مشاهده نتیجه", icon: ArrowLeft, onPress: () => goTo(last) }
        : {
            label,
            icon: Sparkles,
            disabled: hint !== null || !mayCreate,
            hint: mayCreate ? hint : NO_PERMISSION,
            onPress: () => void startBuild(),
          },
    outputUrl,
    ...useResultFile(outputUrl),
    ...usePhotoPicker({ uploads, maxProducts, onModelPicked }),
    maxProducts,
  };
}

export type StudioFlowState = ReturnType<typeof useStudioFlow>;

/**
 * Vibrates when a new picture is finished, but not for a picture that was already finished when the flow was opened, or
 * that is shown again after a failed request.
 */
function useSuccessHaptic(phase: string, pictureId: string | undefined) {
  const previous = useRef({ phase, pictureId });
  useEffect(() => {
    const known = previous.current;
    const isNew = phase === "COMPLETED" && pictureId !== known.pictureId;
    if (isNew && known.phase !== "loading") haptic.success();
    previous.current = { phase, pictureId: isNew ? pictureId : known.pictureId };
  }, [phase, pictureId]);
}

/**
 * Adds the photo passed in the route parameters, for example by the product form, unless the flow was opened with a
 * run. The photo is already on the server.
 */
function useLaunchPhoto(launchRunId: number | null, { setSourceImages }: StudioUploads) {
  const params = useLocalSearchParams<{ inputAssetId?: string; inputAssetUrl?: string }>();
  const isRead = useRef(false);
  useEffect(() => {
    if (isRead.current || launchRunId !== null) return;
    isRead.current = true;
    const [id, url] = [params.inputAssetId, params.inputAssetUrl].map((text) =>
      typeof text === "string" ? text.trim() : "",
    );
    if (id && url) setSourceImages([{ id, url }]);
  });
}

/** The back button of Android or the browser opens the `previous` step; if that is null, the button works as usual. */
function useSystemBack(previous: number | null, goTo: (index: number) => void) {
  useBrowserBack(previous !== null, () => previous !== null && goTo(previous));
  const latest = useRef(goTo);
  useEffect(() => {
    latest.current = goTo;
  });
  useFocusEffect(
    useCallback(() => {
      if (previous === null) return;
      const listener = BackHandler.addEventListener("hardwareBackPress", () => {
        latest.current(previous);
        return true;
      });
      return () => listener.remove();
    }, [previous]),
  );
}
