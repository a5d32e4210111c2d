import {
  DEFAULT_STUDIO_OPTIONS,
  STUDIO_RAIL_ORDER,
  type StudioEditorOptions,
  type StudioOperationType,
} from "@/domain/studio/operations";
import type { StudioRun } from "@/domain/studio/run";
import type { StudioImageDraft } from "../../drafts/draft-records";
import { positiveId } from "../../positive-id";
import type { EditorLaunch } from "../editor-params";
import type { EditorAspectRatio, ImageSize } from "./editor-ratio";

export type EditorImage = ImageSize & { id: string; url: string };

/** State of the free editor that is stored in its draft: the user's choices, the photo and the current run. */
export type EditorWork = {
  mode: StudioOperationType;
  options: StudioEditorOptions;
  /** Null if the user has not chosen a ratio, so that `defaultEditorAspectRatio` decides. */
  aspectRatio: EditorAspectRatio | null;
  image: EditorImage | null;
  runId: number | null;
};

export type EditorDraft = StudioImageDraft & Partial<EditorWork>;

const EMPTY: EditorWork = {
  mode: "REMOVE_BG",
  options: DEFAULT_STUDIO_OPTIONS,
  aspectRatio: null,
  image: null,
  runId: null,
};

const modeOf = (mode: string) => STUDIO_RAIL_ORDER.find((operation) => operation === mode);

/**
 * Returns the initial state: the draft, if there is one, but with the tool, sample and model that the editor was opened
 * with. The photo that the editor was opened with is used only if the draft has none. If the editor was opened with a
 * run, the draft is ignored.
 */
export function startOfWork(launch: EditorLaunch, draft: EditorDraft | undefined): EditorWork {
  const mode = modeOf(launch.mode);
  const runId = positiveId(launch.runId);
  if (runId) return { ...EMPTY, mode: mode ?? EMPTY.mode, runId };
  const { requestIdentity: _, requestKey: __, ...saved } = draft ?? {};
  const work: EditorWork = { ...EMPTY, ...saved };
  if (mode) work.mode = mode;
  if (launch.inputAssetId && !work.image) {
    work.image = { id: launch.inputAssetId, url: launch.inputAssetUrl };
  }
  work.options = { ...DEFAULT_STUDIO_OPTIONS, ...work.options, ...launchOptions(launch) };
  return work;
}

function launchOptions({ mode, exampleId, modelId }: EditorLaunch): Partial<StudioEditorOptions> {
  return {
    ...(exampleId && mode === "BANNER_SLIDER" ? { selectedBannerExampleId: exampleId } : {}),
    ...(exampleId && mode !== "BANNER_SLIDER"
      ? { selectedProductExampleId: exampleId, productBackgroundMode: "example" as const }
      : {}),
    ...(modelId ? { selectedVirtualModelId: modelId } : {}),
  };
}

/** Returns the photo that a run was made from, or null if unknown. A missing id, URL or size comes from `before`. */
export function imageOfRun(
  { inputAsset, aspectRatio }: StudioRun,
  before: EditorImage | null,
): EditorImage | null {
  const id = inputAsset?.id || before?.id;
  if (!id) return null;
  return {
    id,
    url: inputAsset?.url || before?.url || "",
    width: inputAsset?.width ?? before?.width,
    height: inputAsset?.height ?? before?.height,
    aspectRatio,
  };
}
