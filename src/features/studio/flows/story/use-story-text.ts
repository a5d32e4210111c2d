import { useEffect, useEffectEvent, useRef, useState } from "react";
import type { StudioProductContext, StudioSocialContent } from "@/domain/studio/run";
import { type StudioContentRequest, usePrepareStudioContent } from "../../samples/presets";

const keyOf = (request: StudioContentRequest | null) => request && JSON.stringify(request);

const productOf = ([product]: readonly StudioProductContext[] = []) =>
  [product?.name, product?.details].map((text) => text?.trim() ?? "");

type StoryTextOptions = {
  /** The request to write the text; null while something is missing. */
  request: StudioContentRequest | null;
  isShown: boolean;
};

/**
 * Holds the text of a story, which `write` has the server write. When the user's choices change, the text becomes stale
 * and must be written again. A text that came with a run or that the user has edited is stale only for another product.
 */
export function useStoryText() {
  const prepare = usePrepareStudioContent();
  const [content, setContent] = useState<StudioSocialContent | null>(null);
  const [warning, setWarning] = useState("");
  const [preparedFor, setPreparedFor] = useState<string | null>(null);
  /** The product's name and details, for a text that came with a run or was edited; null for a newly written text. */
  const [restoredFor, setRestoredFor] = useState<string[] | null>(null);
  const isWriting = useRef(false);

  const write = async (request: StudioContentRequest | null) => {
    if (!request || isWriting.current) return;
    isWriting.current = true;
    try {
      const reply = await prepare.mutateAsync(request);
      setContent(reply.content);
      setWarning(reply.warning ?? "");
      // Use the sent request, not the current choices, which may have changed in the meantime.
      setPreparedFor(keyOf(request));
      setRestoredFor(null);
    } catch {
      // `TextStep` shows the error with a retry, or the earlier text if there is one.
    } finally {
      isWriting.current = false;
    }
  };
  return {
    content,
    warning,
    /** Returns whether a text must still be written for these choices; false if `request` is null. */
    isStale(request: StudioContentRequest | null) {
      if (!request) return false;
      if (restoredFor === null) return preparedFor !== keyOf(request);
      const product = productOf(request.products);
      // Filling in a missing name or missing details does not make it another product.
      return restoredFor.some((text, index) => text !== "" && text !== product[index]);
    },
    isWriting: prepare.isPending,
    error: prepare.error,
    write,
    restore(stored: StudioSocialContent, products?: readonly StudioProductContext[]) {
      setContent(stored);
      setRestoredFor(productOf(products));
    },
    clear() {
      prepare.reset();
      setContent(null);
      setWarning("");
      setPreparedFor(null);
      setRestoredFor(null);
    },
  };
}

export type StoryText = ReturnType<typeof useStoryText>;

/** Has the text written automatically if it is stale when its step is shown. After an error, the user must retry. */
export function useWriteWhenShown(text: StoryText, { request, isShown }: StoryTextOptions) {
  const isDue = isShown && text.isStale(request) && !text.isWriting && !text.error;
  const write = useEffectEvent(() => void text.write(request));
  useEffect(() => {
    if (isDue) write();
  }, [isDue]);
}
