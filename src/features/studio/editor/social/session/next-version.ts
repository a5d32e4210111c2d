/*
 * Moves a project on from an existing run: a text is opened in the sheet, edited there, then sent
 * to the server as a new version or as a recomposed picture, while failed pictures are retried
 * without the sheet. The actions share one store, where `sheetMode`, `sheetCandidateId` and
 * `versionPrompt` record what the open text belongs to. Each request takes `watchProject()` before
 * its first `await` and checks it afterwards, so a late response cannot write into another
 * project. Idempotency keys are forgotten only after success, and `pending` lets one sending
 * action run at a time.
 */
import { getUserFacingErrorMessage } from "@/core/errors";
import { isStudioRunLive, type StudioRun, type StudioSocialContent } from "@/domain/studio/run";
import { haptic } from "@/ui/haptic";
import { validateStudioSocialContent } from "../../../drafts/social-content";
import {
  findDefaultLatestCandidateIndex,
  flattenSocialGenerations,
  isFinishedCandidate,
  MAX_PROMPT_LENGTH,
  type SocialCandidateEntry,
} from "../version-helpers";
import type { SessionContext } from "./social-desk";
import { trimHighlights } from "./social-order";
import { recomposeDraft, type SocialState } from "./social-state";

/**
 * The limit is written out in this sentence, while the checks use `MAX_PROMPT_LENGTH`, so the two
 * must change together.
 */
const TOO_LONG = "دستور نسخه جدید باید حداکثر ۸۰۰۰ نویسه باشد.";

/**
 * The prompt is part of the name, so each wording keeps its own text: picture `a1` with prompt
 * `blue` gives `version:a1:blue`. Pass the trimmed prompt, or a kept text will not be found again.
 */
const versionDraft = (candidateId: string, prompt: string) => `version:${candidateId}:${prompt}`;

/** Whether the run has ended: only then can a new version be started. */
export const isReadyForFollowUp = (run: StudioRun | null): run is StudioRun =>
  run !== null && !isStudioRunLive(run.status);

/** Actions for a project after its first version was requested: new versions, text changes and retries. */
export function nextVersion({ store, keys, around, watchProject }: SessionContext) {
  const { getState: state, setState: set } = store;

  const entries = () => flattenSocialGenerations(around().run?.generations ?? []);
  // Looks the picture up by id rather than by `selectedIndex`, because the selection can move
  // after the sheet was opened.
  const entryOfSheet = () =>
    entries().find(({ candidate }) => candidate.id === state().sheetCandidateId) ?? null;

  // The nearest text wins: an unsent recompose edit, then the picture's own text, its version's
  // and the run's. Only null or undefined falls through, so a text with blank fields still counts.
  function textOf({ candidate, versionIndex }: SocialCandidateEntry, run: StudioRun) {
    const version = run.generations.find((one) => one.versionIndex === versionIndex);
    return (
      state().contentDrafts[recomposeDraft(candidate.id)] ??
      candidate.socialContent ??
      version?.socialContent ??
      run.socialContent
    );
  }

  const openSheet = (content: StudioSocialContent, sheet: Partial<SocialState>) =>
    // Without a fingerprint, `build` cannot mistake this text for the one written for the first version.
    set({ content, preparedFingerprint: null, isSheetOpen: true, ...sheet });

  /** Selects the newest version only when it first appears, so that the user can go back to older versions. */
  function followNewest({ generations }: Pick<StudioRun, "generations">) {
    // With no generations this is 0, which never exceeds the starting value of 0. If version 1 was
    // followed and 2 arrives, the selection moves once; the next call compares 2 with 2 and stops.
    const versionIndex = generations.at(-1)?.versionIndex ?? 0;
    if (versionIndex <= state().autoSelectedVersion) return;
    const index = findDefaultLatestCandidateIndex(flattenSocialGenerations(generations), versionIndex);
    // Without a suitable picture the version is not marked as followed, so a later call can still
    // select it.
    if (index >= 0) set({ autoSelectedVersion: versionIndex, selectedIndex: index });
  }

  /**
   * Opens the text of the next version for review. The server writes this text from the user's prompt, unless one
   * already exists for the same picture and prompt.
   */
  async function prepareVersion() {
    const { run, prepare } = around();
    const entry = entries()[state().selectedIndex];
    const instruction = state().nextPrompts[entry?.candidate.id ?? ""] ?? "";
    // Measured before trimming, so spaces at the ends count towards the limit.
    if (instruction.length > MAX_PROMPT_LENGTH) return set({ statusMessage: TOO_LONG });
    const prompt = instruction.trim();
    if (!run || !entry || !prompt || state().isPreparing) return;

    const { id } = entry.candidate;
    const sheet = { sheetMode: "version", sheetCandidateId: id, versionPrompt: prompt } as const;
    const written = state().contentDrafts[versionDraft(id, prompt)];
    set({ statusMessage: "" });
    if (written) return openSheet(written, sheet);

    // Must be taken before the request: it remembers the project that is open now, to be compared
    // when the response arrives.
    const isCurrent = watchProject();
    set({ isPreparing: true });
    try {
      const existingContent = textOf(entry, run);
      const { content, warning = "" } = await prepare({
        products: run.products ?? [],
        prompt,
        socialFormat: run.socialFormat ?? state().format,
        ...(existingContent ? { existingContent } : {}),
      });
      if (!isCurrent()) return;
      // Kept under the id and prompt that the request began with, so closing the sheet and
      // preparing again opens this text without another request.
      keepDraft(versionDraft(id, prompt), content);
      openSheet(content, { ...sheet, statusMessage: warning });
    } catch (error) {
      const fallback = "آماده‌سازی متن نسخه جدید ناموفق بود";
      if (isCurrent()) set({ statusMessage: getUserFacingErrorMessage(error, fallback) });
    } finally {
      // A late response must leave this flag alone, since the project opened meanwhile may be
      // preparing a text of its own.
      if (isCurrent()) set({ isPreparing: false });
    }
  }

  const keepDraft = (name: string, content: StudioSocialContent) =>
    set(({ contentDrafts }) => ({ contentDrafts: { ...contentDrafts, [name]: content } }));

  function openRecompose() {
    const { run } = around();
    const entry = entries()[state().selectedIndex];
    if (!run || !entry) return;
    // With no text anywhere the sheet opens with blank fields instead of staying closed.
    const content = textOf(entry, run) ?? { headline: "", highlights: [], caption: "" };
    openSheet(content, {
      sheetMode: "recompose",
      sheetCandidateId: entry.candidate.id,
      statusMessage: "",
    });
  }

  // Stores each edit under the name that `prepareVersion` or `textOf` looks up, so it survives
  // closing the sheet. Without a sheet picture, only `content` changes.
  function editContent(content: StudioSocialContent) {
    const { sheetMode, sheetCandidateId: id, versionPrompt } = state();
    set({ content });
    if (id)
      keepDraft(
        sheetMode === "version" ? versionDraft(id, versionPrompt ?? "") : recomposeDraft(id),
        content,
      );
  }

  /** Starts the next version with the text that the user has reviewed. */
  async function createNextVersion() {
    const { run, createVersion, tell } = around();
    const { content, versionPrompt, pending, nextPrompts } = state();
    const entry = entryOfSheet();
    const instruction = nextPrompts[entry?.candidate.id ?? ""] ?? "";
    if (instruction.length > MAX_PROMPT_LENGTH) return set({ statusMessage: TOO_LONG });
    const prompt = instruction.trim();
    // The text in the sheet was written for `versionPrompt`. If it was prepared for `blue` and the
    // field now says `green`, nothing is sent until `prepareVersion` has run for `green`.
    if (pending || !entry || !content || !isReadyForFollowUp(run) || !prompt || versionPrompt !== prompt)
      return;
    const objection = validateStudioSocialContent(content);
    if (objection) return set({ statusMessage: objection });
    if (!isFinishedCandidate(entry.candidate)) return tell("یک گزینه موفق را انتخاب کنید.");

    const isCurrent = watchProject();
    const { id } = entry.candidate;
    const socialContent = trimHighlights(content);
    // Set before the first `await`, so a second press finds `pending` and stops.
    set({
      pending: "generation",
      isSheetOpen: false,
      statusMessage: "",
      buildProgress: { kind: "version", phase: "submitting", startedAt: Date.now() },
    });
    haptic.impact();
    try {
      const changed = await createVersion({
        runId: run.id,
        socialContent,
        idempotencyKey: keys.actionKey("generation", { socialContent, runId: run.id, base: id, prompt }),
        baseIterationId: id,
        prompt,
      });
      if (!isCurrent()) return;
      // Reached only on success and for the same project. After a failure the key stays, so that a
      // repeated request can be recognised as the same one.
      keys.forgetActionKey("generation");
      // Removes the used prompt by its computed name and keeps the prompts of other pictures.
      set(({ nextPrompts: { [id]: _, ...others } }) => ({
        buildProgress: null,
        nextPrompts: others,
        versionPrompt: null,
      }));
      followNewest(changed);
    } catch (error) {
      if (!isCurrent()) return;
      // The prompt and the kept text are untouched, so the user can prepare again and get the same
      // text back. Progress that is already null stays null.
      set(({ buildProgress }) => ({
        buildProgress: buildProgress && { ...buildProgress, phase: "failed" },
        statusMessage: getUserFacingErrorMessage(error, "ساخت نسخه جدید ناموفق بود"),
      }));
    } finally {
      if (isCurrent()) set({ pending: null });
    }
  }

  /** Makes a new version of the picture with the text from the sheet. Nothing else in the picture changes. */
  async function recomposeCandidate() {
    const { run, recompose } = around();
    const { content, pending } = state();
    const entry = entryOfSheet();
    if (!run || !content || !entry || pending) return;
    const objection = validateStudioSocialContent(content);
    if (objection) return set({ statusMessage: objection });

    const isCurrent = watchProject();
    const { id, updatedAt } = entry.candidate;
    const trimmed = trimHighlights(content);
    // Unlike `createNextVersion`, this leaves the sheet open until the request succeeds, so the
    // text can be corrected after a failure.
    set({ statusMessage: "", pending: "recompose" });
    try {
      // `updatedAt` belongs to the key's data, so the same text sent after the picture has changed
      // counts as a new request.
      const changed = await recompose({
        runId: run.id,
        iterationId: id,
        content: trimmed,
        idempotencyKey: keys.actionKey("recompose", {
          runId: run.id,
          candidate: id,
          content: trimmed,
          updatedAt,
        }),
      });
      if (!isCurrent()) return;
      keys.forgetActionKey("recompose");
      // With the edit dropped, `textOf` goes back to the texts that came with the run.
      set(({ contentDrafts: { [recomposeDraft(id)]: _, ...others } }) => ({
        isSheetOpen: false,
        contentDrafts: others,
      }));
      followNewest(changed);
    } catch (error) {
      if (isCurrent()) set({ statusMessage: getUserFacingErrorMessage(error, "چیدمان متن ناموفق بود") });
    } finally {
      if (isCurrent()) set({ pending: null });
    }
  }

  async function retryFailedCandidate(iterationId: string) {
    const { run, retry } = around();
    if (!run || state().pending) return;
    const isCurrent = watchProject();
    const updatedAt = run.iterations.find(({ id }) => id === iterationId)?.updatedAt;
    // Start times are kept per picture, so retrying one leaves the times of the others in place.
    set(({ retryStartedAt }) => ({
      pending: "retry",
      retryStartedAt: { ...retryStartedAt, [iterationId]: Date.now() },
    }));
    try {
      const idempotencyKey = keys.actionKey("retry", { runId: run.id, iterationId, updatedAt });
      await retry({ runId: run.id, iterationId, idempotencyKey });
      if (isCurrent()) keys.forgetActionKey("retry");
    } catch {
      // `useRetryStudioSocialCandidate` has already shown the error.
    } finally {
      if (isCurrent()) set({ pending: null });
    }
  }

  return {
    followNewest,
    prepareVersion,
    openRecompose,
    editContent,
    // The mode is read at the press, not when the actions are created. It is whatever
    // `prepareVersion` or `openRecompose` last set.
    applyContentSheet: () => (state().sheetMode === "version" ? createNextVersion() : recomposeCandidate()),
    retryFailedCandidate,
  };
}
