/*
 * Turns the state of a flow's run into what the last step shows and what its main button does. It
 * has three outcomes, tested in order: a spinner while the run is fetched, the generating view
 * while there is no finished picture, and the result with its actions. The version the user picks
 * decides the image address and asset id, which saving, sharing and attaching then use. All hooks
 * run before the first early return, so their order is the same in every phase.
 */
import Download from "lucide-react-native/icons/download";
import ImagePlus from "lucide-react-native/icons/image-plus";
import PackagePlus from "lucide-react-native/icons/package-plus";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import Share2 from "lucide-react-native/icons/share-2";
import { type ReactNode, useState } from "react";
import { ActivityIndicator, View } from "react-native";
import Animated, { FadeIn } from "react-native-reanimated";
import { Text } from "@/ui/text";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";
import type { StudioFlowAction } from "../../frame/studio-flow-footer";
import type { StudioLoadingEffect } from "../../progress/effects/loading-effect";
import { StudioGeneratingView } from "../../progress/studio-generating-view";
import { NO_PERMISSION, type StudioFlowState } from "../engine/use-studio-flow";
import { StudioFlowScroll } from "../steps/studio-flow-scroll";
import type { RecipeRow } from "./result-recipe";
import { baseIterationId, runAspectRatio, runVariants } from "./run-result";
import { StudioEditResultBox } from "./studio-edit-result-box";
import { StudioProductPickSheet } from "./studio-product-pick-sheet";
import { type StudioResultAction, StudioResultView } from "./studio-result-view";
import { useAttachResult } from "./use-attach-result";
import { useEditResult } from "./use-edit-result";

type ResultStepOptions = {
  flow: StudioFlowState;
  loadingEffect: StudioLoadingEffect;
  /** Shown until the result has loaded, if the server has no small version of it. */
  previewFallback: string | null;
  /** The photo that the result was made from. */
  beforeUrl?: string | null;
  recipe: readonly RecipeRow[];
  /** An action that only this flow offers, for example to choose another model. */
  changeAction?: StudioResultAction;
};

/**
 * The hook returns both parts together, so the button always matches the content of the same
 * phase.
 */
type ResultStep = { content: ReactNode; action: StudioFlowAction };

/**
 * For buttons in the loading state, which must have an `onPress` but have nothing to do.
 */
const nothing = () => {};

/**
 * Returns the content and main button of the last step of every flow, which shows the progress of the run, then the
 * finished picture.
 */
export function useStudioFlowResultStep({
  flow,
  loadingEffect,
  previewFallback,
  beforeUrl = null,
  recipe,
  changeAction,
}: ResultStepOptions): ResultStep {
  const { build, mayCreate, operation, runInput, busyAction, outputUrl } = flow;
  const { run, phase } = build;
  // Only the key is stored, and the variant is looked up on each render, so fresh run data is
  // picked up.
  const [chosenKey, setChosenKey] = useState<string | null>(null);
  const variants = runVariants(run);
  // A key that is no longer among the variants gives null, and the view falls back to the flow's
  // own output.
  const chosen = variants.find(({ key }) => key === chosenKey) ?? null;
  const imageUrl = chosen?.url ?? outputUrl;
  const assetId = chosen?.assetId ?? run?.latestOutputAsset?.id ?? null;
  const attach = useAttachResult({ run, assetId, imageUrl });
  const edit = useEditResult({
    run,
    baseIterationId: baseIterationId(run, chosen),
    // Drop the earlier choice once an edit is accepted, or the old variant would stay on screen in
    // place of the new output.
    onAccepted: () => setChosenKey(null),
  });

  if (phase === "loading") {
    return { content: <Fetching />, action: { label: "در حال دریافت", loading: true, onPress: nothing } };
  }

  // A completed run without an image address also lands here. It is shown as "submitting" with a
  // loading button, not as an empty result.
  if (phase !== "COMPLETED" || !imageUrl) {
    // The run's id is known but its data is not, so what failed is the reading and not necessarily
    // the build.
    const isUnread = phase === "FAILED" && run === null && build.runId !== null;
    // While a picture is being edited, count from the start of the edit, because the run may have started hours ago.
    const newestChange = run?.generations.slice(1).at(-1)?.candidates.at(-1);
    // For `startedAt`, `slice(1)` skips the first generation. A run with one generation has no
    // `newestChange` and uses its own start, or its creation time if that is missing; with three,
    // the last candidate of the third counts.
    return {
      content: (
        <StudioFlowScroll>
          <StudioGeneratingView
            effect={loadingEffect}
            phase={phase === "idle" || phase === "COMPLETED" ? "submitting" : phase}
            startedAt={newestChange?.createdAt ?? run?.startedAt ?? run?.createdAt ?? null}
            estimatedSeconds={run?.estimatedSeconds ?? operation?.estimatedSeconds ?? null}
            errorMessage={build.errorMessage}
          />
        </StudioFlowScroll>
      ),
      action:
        phase !== "FAILED"
          ? { label: "در حال ساخت", loading: true, onPress: nothing }
          : isUnread
            ? // The run only failed to load. Its picture may be finished, so refetch the run instead of building again.
              { label: "تلاش دوباره", icon: RefreshCw, onPress: build.reload }
            : {
                label: "تلاش دوباره",
                icon: RefreshCw,
                onPress: flow.startBuild,
                disabled: runInput === null || !mayCreate,
                hint: mayCreate ? "برای ساخت دوباره، انتخاب‌ها را کامل کنید." : NO_PERMISSION,
              },
    };
  }

  // `busyAction` is shared with the save button below: during a save, sharing is disabled too, but
  // only the save button shows loading. Optional actions are spread in, so they leave no gap when
  // absent.
  const actions: StudioResultAction[] = [
    ...(attach.isOffered
      ? [{ key: "attach", label: "افزودن به محصول", icon: ImagePlus, onPress: attach.press }]
      : []),
    {
      key: "share",
      label: "اشتراک",
      icon: Share2,
      onPress: () => flow.share(imageUrl),
      loading: busyAction === "share",
      disabled: busyAction !== null,
    },
    {
      key: "again",
      label: "ساخت دوباره",
      icon: RefreshCw,
      onPress: flow.startBuild,
      disabled: runInput === null || !mayCreate,
    },
    ...(changeAction ? [changeAction] : []),
    {
      key: "next",
      label: "محصول دیگر",
      icon: PackagePlus,
      onPress: flow.startNextProduct,
      disabled: !mayCreate,
    },
  ];

  // A chosen variant gets no preview, because the thumbnail and the fallback belong to the main
  // output and would show another picture. With no choice made, the variant whose address equals
  // `outputUrl` is marked as selected.
  return {
    content: (
      <Animated.View entering={APPEARS} className="flex-1">
        <StudioFlowScroll>
          {build.editFailed ? (
            <Text className="px-5 text-[12px] text-muted-foreground">
              تغییر آخر ساخته نشد؛ نسخه قبلی را می‌بینید. دوباره امتحان کنید.
            </Text>
          ) : null}
          <StudioResultView
            imageUrl={imageUrl}
            previewUrl={chosen ? null : (run?.latestOutputAsset?.thumbnailUrls?.[0] ?? previewFallback)}
            beforeUrl={beforeUrl}
            aspectRatio={runAspectRatio(run)}
            variants={variants}
            selectedVariant={chosen?.key ?? variants.find(({ url }) => url === outputUrl)?.key}
            onSelectVariant={setChosenKey}
            actions={actions}
            recipe={recipe}
          />
          {edit.isOffered && mayCreate ? (
            <StudioEditResultBox busy={edit.isBusy} onSubmit={edit.submit} />
          ) : null}
        </StudioFlowScroll>
        <StudioProductPickSheet {...attach.sheet} />
      </Animated.View>
    ),
    action: {
      label: "ذخیره در گالری",
      icon: Download,
      // Uses `imageUrl` and not `outputUrl`, so the version on screen is the one saved.
      onPress: () => flow.save(imageUrl),
      loading: busyAction === "save",
      disabled: busyAction !== null,
    },
  };
}

const APPEARS = FadeIn.duration(MOTION_TIMING.entrance).easing(BRAND_EASING);

/**
 * Shown only while `phase` is "loading", before it is known whether there is a picture or progress
 * to show.
 */
function Fetching() {
  const { colors } = useTheme();
  return (
    <View className="flex-1 items-center justify-center">
      <ActivityIndicator accessibilityLabel="دریافت وضعیت ساخت" color={colors.accent} />
    </View>
  );
}
