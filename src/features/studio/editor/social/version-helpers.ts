import type { StudioCandidate, StudioGeneration, StudioRunStatus } from "@/domain/studio/run";
import { convertEnglishToPersian } from "@/domain/text/digits";

const NAMED_VERSIONS = ["نسخه اول", "نسخه دوم", "نسخه سوم"];

export const socialVersionLabel = (versionIndex: number): string =>
  NAMED_VERSIONS[versionIndex - 1] ?? `نسخه ${convertEnglishToPersian(String(versionIndex))}`;

/** One picture of a project, with the version that it belongs to. */
export type SocialCandidateEntry = {
  versionIndex: number;
  generationStatus: StudioRunStatus;
  candidate: StudioCandidate;
};

/** Every picture of a project, in the order in which the user pages through them. */
export const flattenSocialGenerations = (generations: readonly StudioGeneration[]): SocialCandidateEntry[] =>
  generations.flatMap(({ versionIndex, status, candidates }) =>
    candidates.map((candidate) => ({ versionIndex, generationStatus: status, candidate })),
  );

export const isFinishedCandidate = ({ status, outputAsset }: StudioCandidate): boolean =>
  status === "COMPLETED" && Boolean(outputAsset?.url);

/** Returns the index of a version's first finished picture, else of its first picture, or -1 if it has none. */
export function findDefaultLatestCandidateIndex(
  entries: readonly SocialCandidateEntry[],
  versionIndex: number,
): number {
  const finished = entries.findIndex(
    (entry) => entry.versionIndex === versionIndex && isFinishedCandidate(entry.candidate),
  );
  return finished >= 0 ? finished : entries.findIndex((entry) => entry.versionIndex === versionIndex);
}

export const MAX_PROMPT_LENGTH = 8000;

type SocialStudioDraft = { inputAssetIds: readonly string[]; presetId?: string; prompt?: string };

/** Returns whether a post or story can be built from the draft, or the reason why not. */
export function validateSocialStudioDraft(
  draft: SocialStudioDraft,
): { ok: true } | { ok: false; reason: string } {
  const reason = whyNot(draft);
  return reason ? { ok: false, reason } : { ok: true };
}

function whyNot({ inputAssetIds, presetId = "", prompt = "" }: SocialStudioDraft): string | null {
  if (inputAssetIds.length < 1 || inputAssetIds.length > 4) return "بین یک تا چهار تصویر محصول انتخاب کنید.";
  if (new Set(inputAssetIds).size < inputAssetIds.length) return "تصاویر ورودی تکراری هستند.";
  if (prompt.length > MAX_PROMPT_LENGTH) return "دستورهای تکمیلی باید حداکثر ۸۰۰۰ نویسه باشد.";
  return presetId.trim() || prompt.trim() ? null : "یک نمونه یا توضیح دلخواه انتخاب کنید.";
}
