/*
 * Connects a screen to a queue of picture uploads. The queue is created with the screen's initial
 * pictures and lives as long as the screen; its snapshots drive the render, where they are split
 * by target, and the returned actions pass the user's changes back to it.
 */
import { useEffect, useMemo, useRef, useState, useSyncExternalStore } from "react";
import { compressImage } from "@/media/pictures/compress-image";
import { uploadStudioInputImage } from "../upload-input";
import {
  createStudioUploadQueue,
  isStudioUploadReady,
  type StudioImageEntry,
  type StudioImageUpload,
  type StudioInputImage,
  type StudioPickedFile,
  type StudioUploadTarget,
} from "./upload-queue";

const uploadCompressed: StudioImageUpload = async (file, signal, onProgress) => {
  const { uri, mimeType } = await compressImage(file);
  // Compression is not given the signal, so an abort during it is noticed here, before anything is
  // sent.
  if (signal.aborted) throw new Error("بارگذاری متوقف شد");
  return uploadStudioInputImage({ uri, mimeType, signal, onProgress });
};

type SourceChange =
  readonly StudioImageEntry[] | ((current: StudioInputImage[]) => readonly StudioImageEntry[]);

/** Holds the calling screen's pictures, and aborts their uploads on unmount. The arguments are only read on mount. */
export function useStudioUploads(
  initialSourceImages: readonly StudioImageEntry[] = [],
  initialLogo: StudioImageEntry | null = null,
) {
  // Kept in state, not in a memo: React may discard a memoised value, and a second queue would
  // lose track of running uploads.
  const [queue] = useState(() =>
    createStudioUploadQueue(uploadCompressed, [
      ...initialSourceImages.map((image) => ({ ...image, target: "SOURCE" as const })),
      ...(initialLogo ? [{ ...initialLogo, target: "LOGO" as const }] : []),
    ]),
  );
  const images = useSyncExternalStore(queue.subscribe, queue.getSnapshot, queue.getSnapshot);

  // Lets the actions ignore calls that arrive after unmount, when the cleanup has already run and
  // could no longer cancel a new upload.
  const isOpen = useRef(true);
  useEffect(() => {
    // Needed in development, where Fast Refresh runs the cleanup and then this effect again, without unmounting.
    isOpen.current = true;
    return () => {
      isOpen.current = false;
      queue.cancelPending();
    };
  }, [queue]);

  const actions = useMemo(() => {
    // Null is passed on as an empty list, so the same call serves for setting and for removing a
    // single picture.
    const setOne = (target: StudioUploadTarget) => (image: StudioImageEntry | null) => {
      if (isOpen.current) queue.replace(target, image ? [image] : []);
    };
    return {
      setSourceImages: (change: SourceChange) => {
        if (isOpen.current) queue.replace("SOURCE", change);
      },
      setLogo: setOne("LOGO"),
      setModel: setOne("MODEL"),
      add: (files: readonly StudioPickedFile[], target: StudioUploadTarget) => {
        if (isOpen.current) queue.add(files, target);
      },
      retry: (localId: string) => {
        if (isOpen.current) queue.retry(localId);
      },
      clear: queue.clear,
    };
  }, [queue]);

  // With no pictures, `hasUnfinishedUploads` is false, because `every` returns true for an empty
  // list.
  return useMemo(
    () => ({
      sourceImages: images.filter(({ target }) => target === "SOURCE"),
      logo: images.find(({ target }) => target === "LOGO") ?? null,
      model: images.find(({ target }) => target === "MODEL") ?? null,
      hasUnfinishedUploads: !images.every(isStudioUploadReady),
      ...actions,
    }),
    [images, actions],
  );
}

export type StudioUploads = ReturnType<typeof useStudioUploads>;
