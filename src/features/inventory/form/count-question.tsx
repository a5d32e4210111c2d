import { type ComponentProps, useState } from "react";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import type { InventoryDocumentDraft } from "./document-draft";

type Words = Omit<ComponentProps<typeof ConfirmDialog>, "open" | "onOpenChange" | "onConfirm">;

const QUESTIONS = {
  end: {
    title: "شمارش کنار گذاشته شود؟",
    description: "آنچه شمرده‌اید پاک می‌شود و به سند بعدی نمی‌رسد.",
    confirmLabel: "کنار گذاشتن",
    cancelLabel: "ادامهٔ شمارش",
    confirmTone: "danger",
  },
  begin: {
    title: "این اقلام شمارش قفسه است؟",
    description: "تعداد هر قلم، همهٔ موجودی آن در شعبه به حساب می‌آید.",
  },
  renew: {
    title: "این شمارش کنار گذاشته شده است",
    description: "عددهایی که شمرده‌اید می‌مانند و شمارش از نو شروع می‌شود.",
    confirmLabel: "شروع دوباره",
    cancelLabel: "انصراف",
  },
} satisfies Record<string, Words>;

type CountQuestion = keyof typeof QUESTIONS;

/**
 * Returns the question to ask before a change of type or branch that starts or ends a count, or null if none is needed.
 * Quantities have a different meaning in a count, so an accidental tap must neither start nor end one.
 */
export function questionBefore(
  { documentType, branchId, countStartedAt, items }: InventoryDocumentDraft,
  next: Partial<Pick<InventoryDocumentDraft, "documentType" | "branchId">>,
): CountQuestion | null {
  const { documentType: nextType = documentType, branchId: nextBranch = branchId } = next;
  if (countStartedAt !== null && nextBranch !== branchId) return "end";
  if (nextType === documentType || (items.length === 0 && countStartedAt === null)) return null;
  return documentType === "COUNT" ? "end" : nextType === "COUNT" ? "begin" : null;
}

export function useCountQuestion() {
  const [isOpen, setIsOpen] = useState(false);
  const [asked, setAsked] = useState<{ question: CountQuestion; then: () => void } | null>(null);
  return {
    /** Calls `then` once the user has confirmed the question, or immediately if `question` is null. */
    ask(question: CountQuestion | null, then: () => void) {
      if (!question) return then();
      setAsked({ question, then });
      setIsOpen(true);
    },
    dialog: asked ? (
      <ConfirmDialog
        open={isOpen}
        onOpenChange={setIsOpen}
        {...QUESTIONS[asked.question]}
        onConfirm={asked.then}
      />
    ) : null,
  };
}
