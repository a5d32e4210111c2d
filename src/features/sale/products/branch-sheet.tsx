/*
 * Shows the branches in a sheet and passes a new choice to onSelect, either at once or after a
 * confirmation if there is something to lose. The sale is only read here; changing it is left to
 * the caller.
 */
import { useState } from "react";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { useSellFlowStore } from "../store";
import { type Branch, BranchRows } from "./branch-rows";

type BranchSheetProps = {
  isOpen: boolean;
  onClose: () => void;
  branches: readonly Branch[];
  branchId: number;
  onSelect: (branchId: number) => void;
};

/**
 * Lets the user change the branch of the sale. Each branch has its own stock, so a change empties the cart and cancels
 * an exchange.
 */
export function BranchSheet({ isOpen, onClose, branches, branchId, onSelect }: BranchSheetProps) {
  const isExchange = useSellFlowStore((sale) => sale.exchange !== null);
  // An exchange counts as begun even while the cart is empty, because changing the branch would
  // cancel it.
  const isBegun = useSellFlowStore((sale) => sale.items.length > 0) || isExchange;
  // Kept apart from isAsking, so that the branch's name stays in the dialog's text after the
  // dialog is told to close.
  const [asked, setAsked] = useState<Branch | null>(null);
  const [isAsking, setIsAsking] = useState(false);
  return (
    <>
      <AppSheet isOpen={isOpen} onClose={onClose} title="شعبه سفارش">
        <BranchRows
          branches={branches}
          branchId={branchId}
          onPress={(branch) => {
            // The sheet closes first in every case, so it is not left open beneath the dialog, and
            // tapping the current branch merely closes it.
            onClose();
            if (branch.id === branchId) return;
            if (!isBegun) return onSelect(branch.id);
            setAsked(branch);
            setIsAsking(true);
          }}
        />
      </AppSheet>
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        title="تغییر شعبه؟"
        description={`${isExchange ? "تعویض لغو و سبد خالی می‌شود" : "سبد خالی می‌شود"} و باید کالاها را در «${asked?.name ?? ""}» از نو انتخاب کنید.`}
        confirmLabel="تغییر شعبه"
        cancelLabel="انصراف"
        confirmTone="danger"
        onConfirm={() => asked && onSelect(asked.id)}
      />
    </>
  );
}
