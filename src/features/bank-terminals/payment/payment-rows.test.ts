/*
 * Checks how the service's attempts and the phone's journal entries merge into rows, and which row
 * gets the focus. The helpers build partial records and cast them, so the compiler does not report
 * a field that they lack.
 */
import type { TerminalAttempt } from "@/domain/terminals/attempt";
import type { TerminalServerAttempt } from "@/domain/terminals/records";
import { focusRow, terminalPaymentRows } from "./payment-rows";

const server = (id: string, bankState: string, rrn?: string) =>
  ({ id, bankState, amount: "100", receipt: rrn ? { rrn } : null }) as TerminalServerAttempt;
const local = (attemptId: string, bankState: string, more: object = {}) =>
  ({
    intent: { attemptId, amountRial: 12_345 },
    bankState,
    coordinationState: "RELEASED",
    ...more,
  }) as TerminalAttempt;

const idle = {
  checkout: { state: "OPEN", currencyCode: "TMN" },
  attempts: [],
  pending: [],
  busy: false,
  loading: false,
} as const;

test("the phone knows more of an open attempt, and never overrules a closed one", () => {
  const rows = terminalPaymentRows({
    ...idle,
    attempts: [server("a", "ARMED"), server("b", "SUCCEEDED", "77"), server("c", "DECLINED")],
    pending: [
      local("a", "SUCCEEDED", { receipt: { rrn: "42" } }),
      local("b", "DECLINED"),
      local("d", "IN_PROGRESS", { issue: "BUSY" }),
    ],
  });
  // Row b keeps the service's result and reference but is in doubt, because the phone says
  // DECLINED. Row d exists only on the phone, so its 12,345 rial are converted to 1234.5 toman.
  expect(rows).toMatchObject([
    { id: "a", state: "SUCCEEDED", reference: "42", unknown: false, amount: 100 },
    { id: "b", state: "SUCCEEDED", reference: "77", unknown: true, unresolved: true },
    { id: "c", state: "DECLINED", unresolved: false },
    { id: "d", state: "IN_PROGRESS", unknown: true, issue: "BUSY", amount: 1234.5 },
  ]);
  // Rows b and d are both unresolved, and the last one wins unless an id is given.
  expect(focusRow(rows)?.id).toBe("d");
  expect(focusRow(rows, "b")?.id).toBe("b");
});

test("a request shows before it is an attempt", () => {
  expect(terminalPaymentRows(idle, 500)).toEqual([]);
  expect(terminalPaymentRows({ ...idle, error: new Error("offline") }, 500)).toMatchObject([{ amount: 500 }]);
  const sending = {
    ...idle,
    attempts: [server("a", "DECLINED")],
    busy: true,
    paymentContext: { amount: 90 },
  };
  // The 90 of the running request takes precedence over the 500 passed in.
  const rows = terminalPaymentRows(sending, 500);
  expect(rows).toMatchObject([{ id: "a" }, { placeholder: true, amount: 90 }]);
  // A placeholder wins even over a row with the requested id.
  expect(focusRow(rows, "a")?.placeholder).toBe(true);
});
