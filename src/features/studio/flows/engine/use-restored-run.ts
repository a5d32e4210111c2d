import { useEffect, useEffectEvent, useRef, useState } from "react";
import type { StudioRun } from "@/domain/studio/run";
import type { StudioImageEntry } from "../../uploads/upload-queue";

/** The product photos that a run was made from. */
export function sourcePhotosOf({ contextAssets, inputAsset }: StudioRun): StudioImageEntry[] {
  const sources = (contextAssets ?? []).filter(({ role, asset }) => role === "SOURCE" && asset.url);
  const assets = sources.length > 0 ? sources.map(({ asset }) => asset) : [inputAsset];
  return assets.flatMap((asset) => (asset?.url ? [{ id: asset.id, url: asset.url }] : []));
}

type RestoredRunOptions = {
  launchRunId: number | null;
  run: StudioRun | null;
  setPhotos: (photos: StudioImageEntry[]) => void;
  onRestore?: (run: StudioRun) => void;
};

/** Restores the photos and choices of the run that the flow was opened with, once. Returns whether that is done. */
export function useRestoredRun({ launchRunId, run, setPhotos, onRestore }: RestoredRunOptions): boolean {
  const [isRestored, setIsRestored] = useState(false);
  const isDone = useRef(false);
  const restore = useEffectEvent((launched: StudioRun) => {
    // Restore the choices and the photos in the same render. Otherwise, `useStudioFlow` would mistake the photos with
    // the default choices for the input of the run.
    onRestore?.(launched);
    setIsRestored(true);
    setPhotos(sourcePhotosOf(launched));
  });
  useEffect(() => {
    if (isDone.current || launchRunId === null || run?.id !== launchRunId) return;
    isDone.current = true;
    restore(run);
  }, [launchRunId, run]);
  return isRestored;
}
