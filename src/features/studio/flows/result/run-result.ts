import type { StudioCandidate, StudioRun } from "@/domain/studio/run";
import { faNumber } from "@/domain/text/fa-number";
import { ratioValue } from "../sample/aspect-ratio";
import type { ResultVariant } from "./result-variants";

export type RunVariant = ResultVariant & { assetId: string; iterationId: string };

/** Returns all finished pictures of a run, even those of earlier versions, because the user may prefer one of them. */
export function runVariants(run: StudioRun | null): RunVariant[] {
  const candidates = run?.generations.flatMap((version) => version.candidates) ?? [];
  return candidates.flatMap(({ id, status, outputAsset }, index) =>
    status === "COMPLETED" && outputAsset?.url
      ? [
          {
            key: String(id),
            label: `گزینه ${faNumber(index + 1)}`,
            url: outputAsset.url,
            assetId: outputAsset.id,
            iterationId: id,
          },
        ]
      : [],
  );
}

/**
 * Returns the width of a run's latest picture divided by its height. If the size is unknown, returns the requested
 * ratio, or 1 if there is none.
 */
export function runAspectRatio(run: StudioRun | null): number {
  const { width, height } = run?.latestOutputAsset ?? {};
  return width && height ? width / height : ratioValue(run?.aspectRatio ?? "");
}

/** Returns the id of the picture that the next edit starts from: the chosen one, else the latest one, else null. */
export function baseIterationId(run: StudioRun | null, chosen: RunVariant | null): string | null {
  if (chosen) return chosen.iterationId;
  const output = run?.latestOutputAsset?.id;
  const made = (candidate: StudioCandidate) => Boolean(output) && candidate.outputAsset?.id === output;
  return run?.generations.flatMap(({ candidates }) => candidates).find(made)?.id ?? null;
}
