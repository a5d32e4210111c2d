/*
 * Takes one payment back in three steps through the real form hook and the shop's test service.
 * Each step mounts the form anew from the current records, as if the screen had been reopened, so
 * whatever carries over comes from storage or the service.
 */
import { act } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import type { TerminalRefundResolution } from "@/domain/terminals/records";
import { MAIN_BRANCH } from "../../../../local-service/sample/branches";
import { MAIN_SHOP } from "../../../../local-service/sample/people";
import { mountHook } from "../../../../test/mount-hook";
import { openTerminalShop, type TerminalShop } from "../../../../test/terminal-shop";
import { unclearRefunds, useRefundProof } from "./use-refund-proof";

let shop: TerminalShop;
beforeEach(async () => {
  shop = await openTerminalShop("sadad");
  shop.phone.start();
  // The query client is shared by the whole module graph, so cached answers could otherwise pass
  // from one test to the next.
  queryClient.clear();
});
afterEach(() => shop.close());

test("money goes back in parts: a lost proof is repeated as it was, an unclear refund cleared up", async () => {
  // The sale is collected but never finalized, so the payment has no order and can be refunded.
  const { service, checkout } = await shop.startSale();
  const { intent } = await service.collect(checkout, shop.terminal, checkout.totalAmount);
  let resolution: TerminalRefundResolution = await service.prepareRefund(intent.attemptId);
  // Also updates the outer `resolution`, which the later steps read for the unclear refund and the
  // outstanding amount.
  const openForm = async () => {
    resolution = shop.records.resolutions[0];
    const pending = await service.pendingRefundProof(resolution.id);
    const { attemptId } = intent;
    const source = { businessId: MAIN_SHOP, branchId: MAIN_BRANCH, resolution, pending, attemptId };
    return mountHook(() => useRefundProof(source));
  };
  const happenedAt = "2026-10-05T12:30:00+03:30";

  const first = await openForm();
  expect(first.current.isValid).toBe(false);
  act(() => first.current.edit({ amount: 1000, outcome: "UNKNOWN", reference: "حواله ۱۲", happenedAt }));
  // The reply is lost, so the form cannot tell whether the proof was processed and has to keep it.
  shop.service.next(`/v0/terminal-receipt-resolutions/${resolution.id}/evidence`, { lost: true });
  await act(() => first.current.send());
  expect(first.current.error).toBeTruthy();

  const repeated = await openForm();
  expect(repeated.current).toMatchObject({ isStored: true, isValid: true, form: { amount: 1000 } });
  await act(() => repeated.current.send());
  // A single event of 1000 shows that the repeated proof was not counted twice.
  expect(shop.records.resolutions).toMatchObject([{ state: "UNKNOWN", events: [{ amountRial: "1000" }] }]);

  const verifying = await openForm();
  const [{ eventId }] = unclearRefunds(resolution);
  expect(verifying.current).toMatchObject({ isStored: false, isVerifying: true, isValid: false });
  act(() => verifying.current.edit({ unknownEventId: eventId, reference: "تماس با بانک", happenedAt }));
  await act(() => verifying.current.send());
  expect(unclearRefunds(shop.records.resolutions[0])).toEqual([]);

  const last = await openForm();
  const amount = Number(resolution.outstandingRial);
  // Only the reference changes before the form is sent, so this one, with its 16 digits in groups
  // of four, is what makes it invalid.
  act(() => last.current.edit({ amount, reference: "6037-9900-0000-1234", happenedAt }));
  expect(last.current.isValid).toBe(false);
  act(() => last.current.edit({ reference: "حواله ۱۳" }));
  await act(() => last.current.send());
  expect(last.current).toMatchObject({ error: null, form: { amount: 0, reference: "" } });
  expect(shop.records.resolutions).toMatchObject([{ state: "RESOLVED", outstandingRial: "0" }]);
  expect(await service.pendingAttempts()).toEqual([]);
});
