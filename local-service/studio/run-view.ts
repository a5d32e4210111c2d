/*
 * Turns a stored run into the reply that clients poll. No status is stored: each call compares an
 * attempt's start and end times with the clock, so a run moves from queued to running to its
 * outcome without a timer. The statuses of single attempts are combined per version and then for
 * the whole run. The picture and the completion time are given out only when the derived status
 * allows it.
 */
import type { StudioAsset, StudioCandidate, StudioRun, StudioRunStatus } from "@/domain/studio/run";
import type { Ctx } from "../context";
import { assetOf } from "../files";
import type { Attempt, Run } from "./records";
import { sizeOf } from "./scenes";

const QUEUE_MS = 800;

/**
 * With a start at 0 and an end at 3000 ms, the status is QUEUED at 500, RUNNING from 800 and the
 * outcome from 3000. The end is tested first, so an attempt that starts and ends at the same
 * moment is finished at once.
 */
export function statusOf({ startedAt, endsAt, outcome }: Attempt): StudioRunStatus {
  const now = Date.now();
  if (now >= endsAt) return outcome;
  return now < startedAt + QUEUE_MS ? "QUEUED" : "RUNNING";
}

const isLive = (status: StudioRunStatus) => status === "QUEUED" || status === "RUNNING";

/** The combined status of several pictures: in progress if any is, else completed if any is, else the first one's. */
function statusOfAll(attempts: Attempt[]): StudioRunStatus {
  const all = attempts.map(statusOf);
  // The first one's status counts only when nothing is live or completed. An empty list gives
  // FAILED.
  return all.find(isLive) ?? all.find((one) => one === "COMPLETED") ?? all[0] ?? "FAILED";
}

const time = (at: number) => new Date(at).toISOString();

const FAILURE = {
  FAILED: "تصویر ساخته نشد؛ عکس روشن‌تری از محصول انتخاب کنید.",
  CANCELED: null,
  COMPLETED: null,
};

/**
 * A live attempt of any version keeps the run in progress, for example an old picture that is
 * being retried. Otherwise only the latest version counts: version 1 completed and version 2
 * failed gives FAILED.
 */
export function runStatus({ attempts }: Run): StudioRunStatus {
  const latest = Math.max(...attempts.map(({ version }) => version));
  const live = attempts.map(statusOf).find(isLive);
  return live ?? statusOfAll(attempts.filter(({ version }) => version === latest));
}

/**
 * The run must have at least one attempt, since the first one's start and the latest end are read
 * without a check.
 */
export function showRun(c: Ctx, run: Run): StudioRun {
  const { id, input, attempts, createdAt } = run;
  const isSocial = input.operationType === "SOCIAL_CONTENT";
  const ratio = input.aspectRatio ?? (input.socialFormat === "STORY" ? "9:16" : "1:1");
  const asset = (assetId: string | null | undefined): StudioAsset | null => {
    const found = assetId ? assetOf(c, assetId) : null;
    return found && { id: found.id, url: found.url, thumbnailUrls: [] };
  };
  const output = ({ outputId }: Attempt): StudioAsset | null => {
    const found = asset(outputId);
    return found && { ...found, ...sizeOf(ratio) };
  };
  // Moves with the clock while the attempt is in progress, then stays at its end time.
  const updatedAt = (one: Attempt) => time(Math.min(Date.now(), one.endsAt));
  const candidate = (one: Attempt): StudioCandidate => {
    const status = statusOf(one);
    // The output is already drawn and stored when an attempt begins, so this check is what hides
    // it until the end time.
    const picture = status === "COMPLETED" ? output(one) : null;
    return {
      id: one.id,
      status,
      modelSlot: one.modelSlot,
      outputAsset: picture,
      editableOutputAsset: isSocial ? picture : null,
      socialContent: one.content,
      errorMessage: status === "FAILED" ? FAILURE.FAILED : null,
      createdAt: time(one.startedAt),
      updatedAt: updatedAt(one),
    };
  };
  const status = runStatus(run);
  // Keeps the order in which attempts were added. The last one supplies `latestOutputAsset`, and a
  // retry keeps its old place in that order.
  const done = attempts.filter((one) => statusOf(one) === "COMPLETED");
  // The list wins over the single id if both are given.
  const inputIds = input.inputAssetIds ?? (input.inputAssetId ? [input.inputAssetId] : []);
  const modelId = input.virtualModel?.modelAssetId;
  const ended = Math.max(...attempts.map(({ endsAt }) => endsAt));
  return {
    id,
    operationType: input.operationType,
    socialFormat: input.socialFormat ?? null,
    status,
    errorMessage: status === "FAILED" ? FAILURE.FAILED : null,
    prompt: input.prompt ?? null,
    aspectRatio: ratio,
    estimatedSeconds: input.estimatedSeconds ?? 5,
    inputAsset: asset(inputIds[0]) ?? { id: "", url: "" },
    contextAssets: [
      ...inputIds.map((one) => ({ role: "SOURCE", asset: asset(one) })),
      { role: "MODEL", asset: asset(modelId) },
    ].filter((entry): entry is { role: string; asset: StudioAsset } => entry.asset !== null),
    referenceAsset: input.referenceAssetId ? { id: input.referenceAssetId, url: "" } : null,
    latestOutputAsset: done.length > 0 ? output(done[done.length - 1]) : null,
    generations: [...new Set(attempts.map(({ version }) => version))].map((versionIndex) => {
      // Never empty, because the version numbers are taken from the same attempts. That makes
      // `of[0]` below valid.
      const of = attempts.filter(({ version }) => version === versionIndex);
      return {
        versionIndex,
        status: statusOfAll(of),
        prompt: of[0].prompt,
        socialContent: of[0].content,
        candidates: of.map(candidate),
      };
    }),
    iterations: attempts.map((one) => ({
      id: one.id,
      updatedAt: updatedAt(one),
      removeBgMode: input.removeBgMode ?? null,
    })),
    socialContent: input.socialContent ?? null,
    ...(isSocial
      ? {
          socialPromptPresetId: input.promptPresetId ?? null,
          products: input.products ?? [],
          usePresetReference: input.usePresetReference ?? false,
        }
      : {}),
    virtualSelection: input.virtualModel ?? null,
    createdAt: time(createdAt),
    startedAt: time(attempts[0].startedAt),
    updatedAt: time(Math.min(Date.now(), ended)),
    completedAt: isLive(status) ? null : time(ended),
  };
}
