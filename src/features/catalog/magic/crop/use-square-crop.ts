import { useRef, useState } from "react";
import type { ImageSelection } from "@/media/pictures/pick-image";
import { FAST_BOTTOM_SHEET_TIMING_CONFIG } from "@/ui/theme/motion";
import { shouldOfferSquareCrop } from "./geometry";

/** A sheet that is told to open while it slides away would stay out of sight. */
const GONE_AFTER_MS = FAST_BOTTOM_SHEET_TIMING_CONFIG.duration + 100;

type Question = { selection: ImageSelection; answer: (outcome: ImageSelection | null) => void };

/** Asks about each photo that is no square; the next one waits for the answer. */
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
