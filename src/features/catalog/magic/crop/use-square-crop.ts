import { useRef, useState } from "react";
import type { ImageSelection } from "@/media/pictures/pick-image";
import { FAST_BOTTOM_SHEET_TIMING_CONFIG } from "@/ui/theme/motion";
import { shouldOfferSquareCrop } from "./geometry";

/** How long the sheet needs to slide away. Only then can it open for the next photo. */
const GONE_AFTER_MS = FAST_BOTTOM_SHEET_TIMING_CONFIG.duration + 100;

type Question = { selection: ImageSelection; answer: (outcome: ImageSelection | null) => void };

/**
 * Returns `cropToSquare`, which offers to crop a photo if it is not square, and the props of the crop sheet. Wait for
 * the result of one photo before passing the next one.
 */
export function useSquareCrop() {
  const [question, setQuestion] = useState<Question>();
  const [isOpen, setOpen] = useState(false);
  const closing = useRef<Promise<unknown>>(undefined);

  const cropToSquare = async (selection: ImageSelection): Promise<ImageSelection | null> => {
    if (!shouldOfferSquareCrop(selection)) return selection;
    await closing.current;
    return new Promise((answer) => {
      setQuestion({ selection, answer });
      setOpen(true);
    });
  };
  const sheet = {
    isOpen,
    selection: question?.selection,
    onResolve: (outcome: ImageSelection | null) => question?.answer(outcome),
    onOpenChange: (open: boolean) => {
      setOpen(open);
      if (!open) closing.current = new Promise((resolve) => setTimeout(resolve, GONE_AFTER_MS));
    },
  };
  return { cropToSquare, sheet };
}
