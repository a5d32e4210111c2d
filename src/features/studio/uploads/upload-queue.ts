import { getUserFacingErrorMessage } from "@/core/errors";
import type { StudioUploadResult } from "../upload-input";

/** What a picture shows: the product, the brand's logo, or the person who wears the product. */
export type StudioUploadTarget = "SOURCE" | "LOGO" | "MODEL";

export type StudioPickedFile = {
  uri: string;
  fileName?: string;
  mimeType?: string;
  width?: number;
  height?: number;
};

/** A picture that a run will use. `status` is undefined if the picture came from the server. */
export type StudioInputImage = {
  /** The server's id, or the local id until the picture has been uploaded. */
  id: string;
  url: string;
  localId?: string;
  /** Kept so that a failed upload can be tried again. */
  file?: StudioPickedFile;
  target: StudioUploadTarget;
  status?: "queued" | "uploading" | "processing" | "uploaded" | "error";
  /** Percentage uploaded. Undefined while an upload has had no progress event yet, and for pictures from the server. */
  progress?: number;
  error?: string;
  /** The server's remarks on the picture. */
  warnings?: string[];
};

/** A picture that a caller passes in. If it comes from the server, the id and URL are enough. */
export type StudioImageEntry = Omit<StudioInputImage, "target"> & { target?: StudioUploadTarget };

export type StudioImageUpload = (
  file: StudioPickedFile,
  signal: AbortSignal,
  onProgress: (percent: number) => void,
) => Promise<StudioUploadResult>;

export const MAX_SOURCE_IMAGES = 4;

export const isStudioUploadReady = ({ status }: Pick<StudioInputImage, "status">): boolean =>
  status === undefined || status === "uploaded";

export type StudioUploadQueue = ReturnType<typeof createStudioUploadQueue>;

/** Holds the pictures of one studio screen, and uploads each file as soon as it is added. */
export function createStudioUploadQueue(
  upload: StudioImageUpload,
  initial: readonly StudioInputImage[] = [],
) {
  let images = initial;
  let added = 0;
  const listeners = new Set<() => void>();
  /** The current upload of each picture, by local id. Results of any other upload are stale and ignored. */
  const running = new Map<string, AbortController>();

  const publish = (next: readonly StudioInputImage[]) => {
    images = next;
    for (const listener of [...listeners]) listener();
  };
  const change = (localId: string, fields: Partial<StudioInputImage>) =>
    publish(images.map((image) => (image.localId === localId ? { ...image, ...fields } : image)));
  const stop = (localId: string | undefined) => {
    if (!localId) return;
    const controller = running.get(localId);
    running.delete(localId);
    controller?.abort();
  };
  const stopAll = () => {
    for (const localId of [...running.keys()]) stop(localId);
  };

  async function start(localId: string) {
    const image = images.find((one) => one.localId === localId);
    if (!image?.file || running.has(localId)) return;
    const controller = new AbortController();
    running.set(localId, controller);
    const isCurrent = () => running.get(localId) === controller && !controller.signal.aborted;
    change(localId, { status: "uploading", progress: undefined, error: undefined });
    try {
      const { assetId, asset, warnings } = await upload(image.file, controller.signal, (percent) => {
        if (!isCurrent()) return;
        const progress = Math.min(100, Math.max(0, Math.round(percent)));
        change(localId, { progress, status: progress === 100 ? "processing" : "uploading" });
      });
      if (!isCurrent()) return;
      change(localId, {
        id: assetId,
        url: asset?.url || image.file.uri,
        status: "uploaded",
        progress: 100,
        error: undefined,
        warnings: warnings?.length ? warnings : undefined,
      });
    } catch (error) {
      if (!isCurrent()) return;
      change(localId, {
        status: "error",
        error: getUserFacingErrorMessage(error, "بارگذاری تصویر ناموفق بود"),
      });
    } finally {
      if (running.get(localId) === controller) running.delete(localId);
    }
  }

  /**
   * Replaces all pictures of a target, and aborts the uploads of those left out. To change the current pictures, pass a
   * function, because a list copied earlier would overwrite newer upload progress.
   */
  function replace(
    target: StudioUploadTarget,
    change: readonly StudioImageEntry[] | ((current: StudioInputImage[]) => readonly StudioImageEntry[]),
  ) {
    const current = images.filter((image) => image.target === target);
    const next = typeof change === "function" ? change(current) : change;
    const byLocalId = new Map(
      current.filter(({ localId }) => localId).map((image) => [image.localId, image]),
    );
    for (const localId of byLocalId.keys()) {
      if (!next.some((image) => image.localId === localId)) stop(localId);
    }
    publish([
      ...images.filter((image) => image.target !== target),
      ...next.map((image) => ({ ...(image.localId && byLocalId.get(image.localId)), ...image, target })),
    ]);
  }

  return {
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
    getSnapshot: () => images,
    replace,
    /** Adds as many source pictures as there is room for. A new logo or model photo replaces the old one. */
    add(files: readonly StudioPickedFile[], target: StudioUploadTarget) {
      if (target !== "SOURCE") replace(target, []);
      const room = target === "SOURCE" ? MAX_SOURCE_IMAGES - images.filter(isSource).length : 1;
      const fresh = files.slice(0, Math.max(0, room)).map((file): StudioInputImage => {
        added += 1;
        const localId = `studio-upload-${Date.now()}-${added}`;
        return { id: localId, localId, url: file.uri, file, target, status: "queued", progress: 0 };
      });
      if (fresh.length === 0) return;
      publish([...images, ...fresh]);
      for (const { id } of fresh) void start(id);
    },
    retry: (localId: string) => void start(localId),
    cancelPending() {
      stopAll();
      publish(
        images.map((image) =>
          isStudioUploadReady(image) || image.status === "error"
            ? image
            : { ...image, status: "error", error: "بارگذاری متوقف شد؛ دوباره تلاش کنید" },
        ),
      );
    },
    clear() {
      stopAll();
      publish([]);
    },
  };
}

const isSource = ({ target }: StudioInputImage) => target === "SOURCE";
