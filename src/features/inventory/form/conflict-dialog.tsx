/*
 * Pairs a hook that looks up the document already stored under a rejected id with a dialog that
 * names it and offers to save the same lines as a new document. `check` can be given any error,
 * since it ignores those with another code. The hook's whole result is then passed to the dialog
 * as `conflict`.
 */
import { useState } from "react";
import { codeOf } from "@/core/http/reply";
import { faNumber } from "@/domain/text/fa-number";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { findStockDocument } from "../stock/api";
import type { StockDocument } from "../stock/records";

/**
 * Returns the state of `ConflictDialog`. Its `check` function opens the dialog if the service rejected a save because
 * an earlier attempt had saved other content under the same id.
 */
export function useStockConflict() {
  const [isOpen, setIsOpen] = useState(false);
  // Null both before a conflict and when the lookup gave no document; the dialog then uses its
  // general wording.
  const [found, setFound] = useState<StockDocument | null>(null);
  return {
    isOpen,
    setIsOpen,
    found,
    check: async (error: unknown, id: string | undefined) => {
      if (codeOf(error) !== "STOCK_DOCUMENT_CONFLICT") return;
      // Awaited before the dialog opens, so its text does not switch while the user reads it.
      // Without an id the lookup is skipped, and null also clears the document of an earlier
      // conflict.
      setFound(id ? await findStockDocument(id) : null);
      setIsOpen(true);
    },
  };
}

type ConflictDialogProps = { conflict: ReturnType<typeof useStockConflict>; onNewDocument: () => void };

export function ConflictDialog({ conflict, onNewDocument }: ConflictDialogProps) {
  const { found } = conflict;
  // A document without a number leaves a trailing space after the join, which `trim` removes, so
  // the title is then the type label alone.
  const title =
    found && [found.typeLabel, found.number === null ? "" : faNumber(found.number)].join(" ").trim();
  return (
    <ConfirmDialog
      open={conflict.isOpen}
      onOpenChange={conflict.setIsOpen}
      title="این سند پیش‌تر ثبت شده است"
      description={
        title
          ? `«${title}» با همین شناسه و محتوای دیگری پیش‌تر ثبت شده است (احتمالاً پیش از ویرایش شما). اگر همان سند درست است، آن را در فهرست اسناد انبار ببینید؛ وگرنه همین اقلام را به‌صورت سند تازه ثبت کنید.`
          : "ارسال قبلی این سند ممکن است ثبت شده باشد. پیش از ثبت دوباره، فهرست اسناد انبار را ببینید؛ اگر آنجا نیست، همین اقلام را به‌صورت سند تازه ثبت کنید."
      }
      confirmLabel="سند تازه"
      cancelLabel="انصراف"
      onConfirm={onNewDocument}
    />
  );
}
