/*
 * Builds the first version of a project in two server steps: preparing the text, then creating the
 * run from it. `build` takes a snapshot of the input as an order and passes it through
 * `prepareText` and `createFirstVersion`, so both steps use the same values. Progress, messages
 * and results go into the shared store. Each step checks after its await whether the project is
 * still current and otherwise leaves the store alone.
 */
import { getUserFacingErrorMessage } from "@/core/errors";
import type { StudioSocialContent } from "@/domain/studio/run";
import { haptic } from "@/ui/haptic";
import { validateStudioSocialContent } from "../../../drafts/social-content";
import { validateSocialStudioDraft } from "../version-helpers";
import type { SessionContext } from "./social-desk";
import { type SocialOrder, socialOrderOf, socialRunInput } from "./social-order";
import { isBusy, type SocialState } from "./social-state";

/** Returns `build`, which makes a post or story: the server first writes its text, then makes the pictures. */
export function firstVersion({ store, keys, around, watchProject }: SessionContext) {
  // `state` is the getter, not a value, so each call reads the store as it is at that moment.
  const { getState: state, setState: set } = store;

  // Changes only the phase and keeps kind and start time. If the progress is already null it stays
  // null, so a late call cannot bring it back.
  const enter = (phase: "submitting" | "failed", more: Partial<SocialState> = {}) =>
    set(({ buildProgress }) => ({ ...more, buildProgress: buildProgress && { ...buildProgress, phase } }));

  // Null means either that the request failed, with a message in the store, or that the project
  // changed, with nothing written.
  async function prepareText(order: SocialOrder): Promise<StudioSocialContent | null> {
    const isCurrent = watchProject();
    set({ isPreparing: true, statusMessage: "" });
    try {
      const { content, warning = "" } = await around().prepare({
        products: order.products,
        ...(order.prompt ? { prompt: order.prompt } : {}),
        ...(order.presetId ? { promptPresetId: order.presetId } : {}),
        socialFormat: order.format,
      });
      if (!isCurrent()) return null;
      // Text and fingerprint are stored together, which lets a later `build` see that this text
      // belongs to an unchanged order.
      set({ content, preparedFingerprint: order.fingerprint, statusMessage: warning });
      return content;
    } catch (error) {
      const fallback = "آماده‌سازی متن ناموفق بود؛ دوباره تلاش کنید.";
      if (isCurrent()) set({ statusMessage: getUserFacingErrorMessage(error, fallback) });
      return null;
    } finally {
      // If the project changed, the flag now belongs to another one and must not be cleared from
      // here.
      if (isCurrent()) set({ isPreparing: false });
    }
  }

  async function createFirstVersion(content: StudioSocialContent, order: SocialOrder) {
    const objection = validateStudioSocialContent(content);
    if (objection) {
      // The user cannot edit this text here, so the next attempt requests a new one.
      return enter("failed", { statusMessage: objection, preparedFingerprint: null });
    }
    const isCurrent = watchProject();
    const { fingerprint, logo, usePresetReference } = order;
    // The key depends on everything listed here, so a retry with the same order and text sends the
    // same key, while an edited text or a switched option counts as a new request.
    const key = keys.actionKey("create", {
      fingerprint,
      content,
      logo,
      useBusinessLogo: order.useBusinessLogo,
      includeBusinessAddress: order.includeBusinessAddress,
      includeBusinessTitle: order.includeBusinessTitle,
      includeBusinessPhone: order.includeBusinessPhone,
      usePresetReference,
    });
    set({ pending: "create" });
    try {
      const run = await around().createRun(socialRunInput(order, content, key));
      if (!isCurrent()) return;
      // Dropped only after success. A failed request keeps its key for the retry, and the next
      // creation starts with a fresh one.
      keys.forgetActionKey("create");
      set({
        autoSelectedVersion: 0,
        runId: run.id,
        format: run.socialFormat ?? order.format,
        selectedIndex: 0,
        buildProgress: null,
      });
    } catch (error) {
      if (!isCurrent()) return;
      enter("failed", { statusMessage: getUserFacingErrorMessage(error, "ساخت تصویر ناموفق بود.") });
    } finally {
      if (isCurrent()) set({ pending: null });
    }
  }

  /**
   * Makes the text and the pictures from the input as it was when the user tapped the button, even if the input changes
   * in the meantime.
   */
  async function build() {
    const { uploads, preset, isPresetAwaited } = around();
    const order = socialOrderOf(state(), { ...uploads, preset });
    const { content: written, preparedFingerprint, isPreparing, pending } = state();
    // All checks come before the first write to the store, so a tap that is refused leaves no
    // trace, not even a vibration.
    if (isBusy(state()) || isPreparing || pending) return;
    if (uploads.hasUnfinishedUploads || isPresetAwaited) return;
    if (!validateSocialStudioDraft(order).ok) return;

    const isCurrent = watchProject();
    set({
      statusMessage: "",
      buildProgress: { kind: "first", phase: "preparing", startedAt: Date.now() },
    });
    haptic.impact();
    // Skips the first step if the stored text was prepared for this same order. For example, if
    // creating the run fails and the user taps again with unchanged input, the text is reused.
    // After a failed text check the fingerprint is null, so a new text is requested.
    const isWritten = written && preparedFingerprint === order.fingerprint;
    const content = isWritten ? written : await prepareText(order);
    // This check comes before the one for missing content, because `prepareText` returns null for
    // a changed project too, and that must not be marked as failed.
    if (!isCurrent()) return;
    if (!content) return enter("failed");
    enter("submitting");
    await createFirstVersion(content, order);
  }

  return { build };
}
