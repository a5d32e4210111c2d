import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { AttemptKey } from "@/core/attempt-key";
import type { QuickImageOpPreset } from "../../product-form/quick-image-presets";
import { type QuickImageOutput, runQuickImageOp } from "./run-quick-image-op";

type Outcome = {
  onSuccess: (output: QuickImageOutput & { inputAssetId: string; preset: QuickImageOpPreset }) => void;
  onError: (failure: { inputAssetId: string; message: string }) => void;
};

/**
 * Returns `run`, which has the studio edit a photo. Several photos can be edited in parallel, each with one edit at a
 * time. After unmounting, results are not reported.
 */
export function useQuickImageOp(outcome: Outcome) {
  const [runningByAssetId, setRunning] = useState<ReadonlyMap<string, string>>(() => new Map());
  // A ref, since a second tap can come before the next render.
  const inFlight = useRef(new Set<string>());
  /** The idempotency keys, by the photo's asset id. */
  const orderKeys = useRef(new Map<string, AttemptKey>());
  const isPresent = useRef(true);
  const latest = useRef(outcome);
  useLayoutEffect(() => {
    latest.current = outcome;
  });
  useEffect(() => {
    isPresent.current = true;
    return () => {
      isPresent.current = false;
    };
  }, []);

  const run = async ({
    inputAssetId: given,
    preset,
  }: {
    inputAssetId: string;
    preset: QuickImageOpPreset;
  }) => {
    const inputAssetId = given.trim();
    if (!inputAssetId || inFlight.current.has(inputAssetId)) return;
    inFlight.current.add(inputAssetId);
    setRunning((held) => new Map(held).set(inputAssetId, preset.operationType));
    const orderKey = orderKeys.current.get(inputAssetId) ?? new AttemptKey();
    orderKeys.current.set(inputAssetId, orderKey);
    try {
      const output = await runQuickImageOp(inputAssetId, preset, orderKey);
      if (isPresent.current) latest.current.onSuccess({ ...output, inputAssetId, preset });
    } catch (error) {
      const { message } = error as Error;
      if (isPresent.current) latest.current.onError({ inputAssetId, message });
    } finally {
      inFlight.current.delete(inputAssetId);
      if (isPresent.current) {
        setRunning((held) => {
          const left = new Map(held);
          return left.delete(inputAssetId) ? left : held;
        });
      }
    }
  };
  return { runningByAssetId, run };
}
