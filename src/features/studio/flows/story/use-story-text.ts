import { useEffect, useEffectEvent, useRef, useState } from "react";
import type { StudioProductContext, StudioSocialContent } from "@/domain/studio/run";
import { type StudioContentRequest, usePrepareStudioContent } from "../../samples/presets";

const keyOf = (request: StudioContentRequest | null) => request && JSON.stringify(request);

const productOf = ([product]: readonly StudioProductContext[] = []) =>
  [product?.name, product?.details].map((text) => text?.trim() ?? "");

type StoryTextOptions = {
  /** What the text is to be written from; null while something is missing. */
  request: StudioContentRequest | null;
  isShown: boolean;
};

/** Has the text written once for what it is written from. The user's changes stay as long as the product does. */
export function useStoryText() {
  const prepare = usePrepareStudioContent();
  const [content, setContent] = useState<StudioSocialContent | null>(null);
  const [warning, setWarning] = useState("");
  const [preparedFor, setPreparedFor] = useState<string | null>(null);
  /** The product of a text that came with a run or was typed: no other change has that text written anew. */
  const [restoredFor, setRestoredFor] = useState<string[] | null>(null);
  const isWriting = useRef(false);

  const write = async (request: StudioContentRequest | null) => {
    if (!request || isWriting.current) return;
    isWriting.current = true;
    try {
      const reply = await prepare.mutateAsync(request);
      setContent(reply.content);
      setWarning(reply.warning ?? "");
      // Not for the choices of now: they may have changed while the server wrote.
      setPreparedFor(keyOf(request));
      setRestoredFor(null);
    } catch {
      // The step shows why, with a way to try again.
    } finally {
      isWriting.current = false;
    }
  };
  return {
    content,
    warning,
    /** Whether the text was written from other choices than these. */
    isStale(request: StudioContentRequest | null) {
      if (!request) return false;
      if (restoredFor === null) return preparedFor !== keyOf(request);
      const product = productOf(request.products);
      // A name that was missing makes no other product.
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

/** Writes by itself as soon as the text is looked at and belongs to other choices. */
export function useWriteWhenShown(text: StoryText, { request, isShown }: StoryTextOptions) {
  const isDue = isShown && text.isStale(request) && !text.isWriting && !text.error;
  const write = useEffectEvent(() => void text.write(request));
  useEffect(() => {
    if (isDue) write();
  }, [isDue]);
}
