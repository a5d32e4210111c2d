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
  /** The session went on from the draft, so the draft ends with the work. */
  isFromDraft: boolean;
};

/** Keeps unfinished work for the next time, until there is none or the returned function gives it up. */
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

/** What of the shop stands on its posts is the same next time, here and in the stories. */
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
