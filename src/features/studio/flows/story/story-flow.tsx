/*
 * Runs the guided story flow from the photos to the finished picture. Uploads, design, text and
 * brand each have their own hook, and every render joins their values into one input, from which
 * the story rules derive the request for the text, the input of the run and the reason a step is
 * blocked. `useStudioFlow` takes these and provides the current step, and the switch at the end
 * renders it inside the shared shell. An earlier run can also fill the choices again through
 * `onRestore`.
 */
import { setStringAsync } from "expo-clipboard";
import Copy from "lucide-react-native/icons/copy";
import { useState } from "react";
import { STORY_FLOW_STEPS } from "@/domain/studio/flow-steps";
import { faNumber } from "@/domain/text/fa-number";
import { Toast } from "@/ui/toast";
import { StudioFlowNoteInput } from "../../frame/flow-note-input";
import { useRefreshSavedPromptThumbnail } from "../../samples/social-presets";
import { useStudioUploads } from "../../uploads/use-studio-uploads";
import { useStudioFlow, useStudioOperationConfig } from "../engine/use-studio-flow";
import { useStudioFlowResultStep } from "../result/use-studio-flow-result-step";
import { StudioFlowProductStep } from "../steps/studio-flow-product-step";
import { StudioFlowShell } from "../steps/studio-flow-shell";
import { DesignStep } from "./design-step";
import {
  buildStoryPrepareInput,
  buildStoryRunInput,
  CUSTOM_STORY_ID,
  getStoryStepBlocker,
  STORY_MAX_PHOTOS,
  type StoryFlowInput,
} from "./story-rules";
import { TextStep } from "./text-step";
import { useStoryBrand } from "./use-story-brand";
import { useStoryDesign } from "./use-story-design";
import { useStoryText, useWriteWhenShown } from "./use-story-text";

const TIPS = [
  "عکس‌های روشن و بدون متن، استوری تمیزتری می‌سازند.",
  "نام و مشخصات محصول را بنویسید تا متن استوری دقیق‌تر شود.",
];

type StoryFlowProps = { launchPresetId: string | null; launchRunId: number | null };

/** Guided flow that makes a story from photos of a product, with a text that the server writes. */
export function StoryFlow({ launchPresetId, launchRunId }: StoryFlowProps) {
  const uploads = useStudioUploads();
  const photos = uploads.sourceImages;
  const design = useStoryDesign(launchPresetId);
  const text = useStoryText();
  const brand = useStoryBrand();
  // Kept as typed, with its spaces. The story rules trim it when they build a request.
  const [productName, setProductName] = useState("");
  const [productDetails, setProductDetails] = useState("");
  // Everything but the text. The content is null because the request that is built from these
  // choices is needed first, to decide whether the existing text still fits.
  const choices: StoryFlowInput = {
    products: photos,
    presetId: design.presetId,
    presets: design.presets,
    brief: design.brief,
    productName,
    productDetails,
    content: null,
    brand: brand.brand,
    logoAssetId: brand.logoAssetId,
    operation: useStudioOperationConfig("SOCIAL_CONTENT"),
  };
  // Null while the photos or the design are not ready.
  const request = buildStoryPrepareInput(choices);
  // Ignore a stale text, because it may describe another product.
  const content = text.isStale(request) ? null : text.content;
  // A stale text arrives here as null, so the run input is null too and the text step reports that
  // its text is not ready.
  const input = { ...choices, content };

  const flow = useStudioFlow({
    mode: "SOCIAL_CONTENT",
    steps: STORY_FLOW_STEPS,
    uploads,
    launchRunId,
    runInput: buildStoryRunInput(input),
    maxProducts: STORY_MAX_PHOTOS,
    restoresChoices: true,
    // Wait for the current list of designs: the cached one (placeholder data) may be older than the run's design.
    isSettled: !brand.isLoading && !design.query.isPlaceholderData,
    onRestore(run) {
      // Undefined means that the run says nothing about its design, so the current choice stays.
      // Null means a described design: null selects `CUSTOM_STORY_ID`, while "arch" selects
      // "arch".
      if (run.socialPromptPresetId !== undefined) {
        design.choose(run.socialPromptPresetId ?? CUSTOM_STORY_ID);
        design.setBrief(run.prompt ?? "");
      }
      // Passes the run's products along with its text, so that the text is tied to the product it
      // was written for.
      if (run.socialContent) text.restore(run.socialContent, run.products);
      // This flow describes all its photos as one product, so the first entry is enough to fill
      // both fields. A run without products leaves them unchanged.
      const [product] = run.products ?? [];
      if (product) {
        setProductName(product.name ?? "");
        setProductDetails(product.details ?? "");
      }
    },
    // Uses the same input as the run, so a step cannot count as complete with values that the run
    // input would refuse.
    stepBlocker: (step) => getStoryStepBlocker(step, input),
  });
  const step = flow.step?.id;
  // The hook is called on every step, as React requires, and `isShown` tells it whether the text
  // step is open.
  useWriteWhenShown(text, { request, isShown: step === "TEXT" });
  useRefreshSavedPromptThumbnail(design.preset, flow.build.phase === "COMPLETED");

  const { run } = flow.build;
  const photoUrl = photos[0]?.url ?? null;
  const previewUrl = design.preset?.previewUrl ?? null;
  // The text of the run comes first, because the fields may have changed since it started. An
  // empty caption in the run is kept, since `??` skips only null and undefined; the copy button is
  // then disabled.
  const caption = run?.socialContent?.caption ?? content?.caption ?? "";
  const copyCaption = async () => {
    // Waits for the clipboard, so the success message does not appear if copying fails.
    await setStringAsync(caption);
    Toast.show({ type: "success", text1: "استوری", text2: "کپشن کپی شد." });
  };
  // The recipe drops entries with an empty value, so a story without a headline has no headline
  // row.
  const result = useStudioFlowResultStep({
    flow: {
      ...flow,
      // Extends the flow's own method, which knows nothing of the fields kept here. The name, the
      // details and the text belong to the old product and are cleared, while the design and the
      // brand are not touched here.
      startNextProduct() {
        flow.startNextProduct();
        setProductName("");
        setProductDetails("");
        text.clear();
      },
    },
    loadingEffect: { kind: "story", background: previewUrl, products: photos.map(({ url }) => url) },
    previewFallback: previewUrl ?? photoUrl,
    beforeUrl: photoUrl,
    recipe: [
      {
        key: "product",
        label: "محصول",
        value: photos.length > 0 ? `${faNumber(photos.length)} عکس` : "",
        imageUrl: photoUrl,
      },
      { key: "design", label: "طرح", value: design.preset?.title ?? "طرح دلخواه", imageUrl: previewUrl },
      {
        key: "headline",
        label: "عنوان",
        value: run?.socialContent?.headline ?? content?.headline ?? "",
      },
    ].filter(({ value }) => value),
    changeAction: {
      key: "caption",
      label: "کپی کپشن",
      icon: Copy,
      disabled: !caption,
      onPress: () => void copyCaption(),
    },
  });

  const shell = { title: "ساخت استوری", flow };
  switch (step) {
    case "PRODUCT":
      return (
        <StudioFlowShell {...shell} action={flow.nextAction("انتخاب طرح", getStoryStepBlocker(step, input))}>
          <StudioFlowProductStep
            flow={flow}
            images={photos}
            onRetry={uploads.retry}
            title="عکس‌های محصول"
            description="یک تا چهار عکس از محصولی که در استوری معرفی می‌شود انتخاب کنید."
            tips={TIPS}
          >
            <StudioFlowNoteInput
              label="نام محصول (اختیاری)"
              placeholder="نام محصول"
              value={productName}
              onChangeText={setProductName}
              singleLine
              maxLength={200}
            />
            <StudioFlowNoteInput
              label="مشخصات محصول (اختیاری)"
              placeholder="جنس، سایز، قیمت یا هر نکته‌ای که باید دیده شود"
              value={productDetails}
              onChangeText={setProductDetails}
            />
          </StudioFlowProductStep>
        </StudioFlowShell>
      );
    case "SAMPLE":
      return (
        <StudioFlowShell {...shell} action={flow.nextAction("نوشتن متن", getStoryStepBlocker(step, input))}>
          <DesignStep design={design} canSave={brand.canManage} />
        </StudioFlowShell>
      );
    case "TEXT": {
      // While the text is being written, the request to wait takes precedence over the blocker,
      // which would only say that there is no text yet.
      const hint = text.isWriting ? "صبر کنید تا متن نوشته شود." : getStoryStepBlocker(step, input);
      return (
        <StudioFlowShell {...shell} action={flow.buildAction("ساخت استوری", hint)}>
          <TextStep
            text={{ ...text, content }}
            // After `restore`, only another product makes the text stale, so the user's edits survive a new design.
            onEdit={(typed) => text.restore(typed, request?.products)}
            brand={brand}
            onRewrite={() => void text.write(request)}
          />
        </StudioFlowShell>
      );
    }
    // Also covers an undefined step, when the flow has no current step and shows the result.
    default:
      return (
        <StudioFlowShell {...shell} action={result.action}>
          {result.content}
        </StudioFlowShell>
      );
  }
}
