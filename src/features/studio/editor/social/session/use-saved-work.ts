import { useCallback, useEffect, useRef } from "react";
import type { StudioSocialDraft } from "../../../drafts/draft-records";
import { useStudioDraftStore } from "../../../drafts/drafts-store";
import { isStudioUploadReady, type StudioInputImage } from "../../../uploads/upload-queue";
import { draftOf, preferencesOf } from "./saved-work";
import type { SocialState } from "./social-state";

const PAUSE_MS = 400;

type SavedWorkOptions = {
  draftKey: string;
  state: SocialState;
  images: readonly StudioInputImage[];
  isUnfinished: boolean;
  /** Whether the session restored the stored draft. If not, the draft is kept until unfinished work overwrites it. */
  isFromDraft: boolean;
};

/**
 * Stores unfinished work as a draft. Deletes that draft once nothing is unfinished, or when the returned function is
 * called to discard the work.
 */
export function useSavedWork({ draftKey, state, images, isUnfinished, isFromDraft }: SavedWorkOptions) {
  const isOwn = useRef(isFromDraft);
  const isGivenUp = useRef(false);
  const waiting = useRef<StudioSocialDraft | null>(null);
  const saveNow = useCallback(() => {
    if (waiting.current) useStudioDraftStore.getState().save(draftKey, waiting.current);
    waiting.current = null;
  }, [draftKey]);
  const forget = useCallback(() => {
    waiting.current = null;
    if (isOwn.current) useStudioDraftStore.getState().discard(draftKey);
    isOwn.current = false;
  }, [draftKey]);

  useEffect(() => {
    if (!isUnfinished || isGivenUp.current) return forget();
    isOwn.current = true;
    waiting.current = draftOf(state, images);
    const timer = setTimeout(saveNow, PAUSE_MS);
    return () => clearTimeout(timer);
  }, [state, images, isUnfinished, saveNow, forget]);
  useEffect(() => saveNow, [saveNow]);

  return () => {
    isGivenUp.current = true;
    forget();
  };
}

/**
 * Stores defaults for the next post or story: the logo, the shop details to show, and whether the additional prompt is
 * open. Once the brand kit has loaded, its choice of shop details takes precedence.
 */
export function useSavedPreferences(
  businessId: string,
  state: SocialState,
  logo: StudioInputImage | null,
): void {
  const next = logo && !isStudioUploadReady(logo) ? null : JSON.stringify(preferencesOf(state, logo));
  const last = useRef(next);
  useEffect(() => {
    if (next === null || next === last.current) return;
    last.current = next;
    useStudioDraftStore.getState().saveSocialPreferences(businessId, JSON.parse(next));
  }, [businessId, next]);
}
