/*
 * Checks that an approval request leads to the right document and that its details leave out
 * whatever is not known. The table feeds `approvalTarget` combinations of operation, `documentId`
 * and result, and the second test flattens the output of `approvalFacts` into texts, so that
 * order, wording and omissions are compared at once.
 */
import type { ApprovalRequest } from "@/domain/accounting/records";
import { approvalFacts, approvalTarget } from "./approval-texts";

type Result = ApprovalRequest["result"];

test.each<[operation: string, documentId: string | null, result: Result, target: string | null]>([
  ["treasury.record", "draft", { voucherId: "v1" }, "voucher v1"],
  ["treasury.post", "draft", { voucherId: "" }, "voucher draft"],
  ["expense.post", null, { documentId: "e1" }, "expense e1"],
  ["journal.post", "j1", null, "journal j1"],
  ["transfer.record", null, { transferId: "t1" }, "transfer t1"],
  // Before the approval there is no transfer, so this `documentId` is not the id of a transfer.
  ["transfer.record", "form", null, null],
  ["purchase.post", "p1", { documentId: "p1" }, null],
])("%s leads to its document", (operation, documentId, result, expected) => {
  const target = approvalTarget({ operation, documentId, result });
  // `target &&` passes null through, so the rows that expect no document compare null with null.
  expect(target && `${target.kind} ${target.id}`).toBe(expected);
});

test("the facts of a rejected request name only what is known", () => {
  // The account `closed` has no name in the map below, so only `bank` appears. The null
  // `decidedAt` must remove the row with the decision date, while the null `maker` keeps its row
  // and reads as unknown.
  const request: ApprovalRequest = {
    id: "1",
    status: "REJECTED",
    statusLabel: "ردشده",
    kindLabel: "پرداخت",
    operation: "treasury.record",
    summary: "پرداخت 5 میلیون",
    amount: 5_000_000,
    financialAccountIds: ["closed", "bank"],
    maker: null,
    createdAt: "2026-03-21T08:00:00.000Z",
    decidedBy: { name: "نرگس کاظمی" },
    decidedAt: null,
    decisionReason: "تکراری است",
    documentId: null,
    result: null,
  };
  const texts = approvalFacts(request, new Map([["bank", "حساب جاری"]])).map((fact) =>
    Object.values(fact).join(": "),
  );
  expect(texts).toEqual([
    "نوع: پرداخت",
    "با تأیید: ثبت پرداخت",
    "شرح: پرداخت ۵ میلیون",
    "حساب: حساب جاری",
    "درخواست‌دهنده: نامشخص",
    "تاریخ درخواست: ۱ فروردین ۱۴۰۵",
    "ردکننده: نرگس کاظمی",
    "علت: تکراری است",
  ]);
});
