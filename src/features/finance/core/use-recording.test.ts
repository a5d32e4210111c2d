/*
 * Checks what happens when the response to a recording request is lost and the user closes the
 * form. The same scenario runs for expenses, purchases, transfers and vouchers, against a test
 * service that can lose a reply.
 */
import { act, renderHook } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { InApp } from "../../../../test/mount-hook";
import { startService } from "../../../../test/service";
import { useRecordExpense, useRecordPurchase } from "../documents/record-mutations";
import { useRecordTransfer, useRecordVoucherRequest } from "../treasury/record/api";

const LINES = [{ variantId: 10, quantity: 1, unitCost: 1000 }];
/**
 * Maps each endpoint to a hook that returns a submit function. The path serves both as the test's
 * name and to select the request whose response is lost. The input is the same on each call, so
 * only the form and the user vary.
 */
const FORMS = {
  "/v0/expenses/record": () => {
    const { mutateAsync } = useRecordExpense();
    return () =>
      mutateAsync({ kind: "EXPENSE", accountId: "gl-6101", amount: 900, paidFromAccountId: "bank" });
  },
  "/v0/purchases/record": () => {
    const { mutateAsync } = useRecordPurchase();
    return () => mutateAsync({ supplierPartyId: "csupplier0001", branchId: 1, lines: LINES });
  },
  "/v0/treasury/transfers": () => {
    const { mutateAsync } = useRecordTransfer();
    return () => mutateAsync({ fromAccountId: "savings", toAccountId: "petty-cash", amount: 900 });
  },
  "/v0/treasury/vouchers/record": () => {
    const { mutateAsync } = useRecordVoucherRequest();
    const lines = [{ method: "CASH", financialAccountId: "bank", amount: 900 }];
    return () => mutateAsync({ direction: "RECEIPT", counterRole: "OWNER_CAPITAL", lines });
  },
};

test.each(Object.entries(FORMS))(
  "%s: who gives up and fills in anew hears of the first",
  async (path, useForm) => {
    // The query client is shared by all cases, so data cached by the previous one must go first.
    queryClient.clear();
    const { service, signIn } = startService();
    await signIn("owner");
    const open = () => renderHook(useForm, { wrapper: InApp });
    // Unmounting matters: the next form starts with state of its own, so only what was kept
    // outside the form can link the two.
    const sendInVain = async () => {
      const form = open();
      service.next(path, { lost: true });
      await act(() => expect(form.result.current()).rejects.toThrow());
      form.unmount();
    };

    await sendInVain();
    const { result: next } = open();
    // The new form is told that the earlier document exists, and its own document is not recorded
    // yet.
    await act(() => expect(next.current()).rejects.toThrow("سند قبلی ثبت شده است"));
    // Submitting again after that notice records a second document, not a repeat.
    expect(await act(() => next.current())).toMatchObject({ duplicate: false });

    // A request left in doubt by the owner must not affect the next user, whose first submission
    // succeeds at once.
    await sendInVain();
    await signIn("manager");
    const { result: colleague } = open();
    expect(await act(() => colleague.current())).toMatchObject({ duplicate: false });
  },
);
