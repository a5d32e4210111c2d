/*
 * Checks the treasury rules that need neither a service nor a mounted hook: ledger windows and
 * rows, the activity feed, the moves of a cheque, and cheque segments. Each test passes plain
 * values to the functions and compares the whole result, often including the Persian text that the
 * user reads. Where a rule depends on the day, the current time is a fixed instant shortly after
 * midnight in Tehran, when the UTC date is still the day before. Code that took the day from UTC
 * would therefore fail.
 */
import { chequeActionsFrom } from "@/domain/accounting/cheque-transitions";
import type { ExpenseDocument, TreasuryVoucher } from "@/domain/accounting/document-records";
import type { AccountLedgerLine } from "@/domain/accounting/ledger-records";
import type { ChequeRecord } from "@/domain/accounting/records";
import { ledgerLineTexts } from "./accounts/ledger-line-texts";
import { ledgerRows, previousWindow, tailWindow } from "./accounts/ledger-rows";
import { activityDayLabel, groupActivityByDay, mergeActivity } from "./activity/recent-activity";
import { chequeDateChoices, latestChequeEventDate } from "./cheques/cheque-move-form";
import { nextChequeMoves, splitChequeMoves } from "./cheques/cheque-moves";
import { chequeSegmentView, parseChequeSegment } from "./cheques/cheque-segments";
import { chequeAttention } from "./cheques/cheque-status";

describe("a ledger read from its newest end", () => {
  test.each([
    [0, [[0, 1]]],
    [10, [[0, 10]]],
    [
      31,
      [
        [1, 30],
        [0, 1],
      ],
    ],
    [
      70,
      [
        [40, 30],
        [10, 30],
        [0, 10],
      ],
    ],
  ])("%i lines come without a gap or an overlap", (total, windows) => {
    // Reading starts with the last window and goes back until `previousWindow` finds nothing
    // before offset 0. With 70 lines the offsets are 40, 10 and 0, and the last window is cut to
    // 10 lines so that it does not overlap the one at 10. An empty ledger still gets a window with
    // a limit of 1, not 0.
    const read = [tailWindow(total, 30)];
    for (let next = previousWindow(read[0].offset, 30); next; next = previousWindow(next.offset, 30))
      read.push(next);
    expect(read.map(({ offset, limit }) => [offset, limit])).toEqual(windows);
  });

  test("every change of day has its own heading", () => {
    // Only the two fields that matter for the rows are filled in, hence the cast.
    const line = (id: string, effectiveDate: string | null) => ({ id, effectiveDate }) as AccountLedgerLine;
    // Line "c" returns to the day of "a" after another day, so a heading must follow each change
    // of day and not each distinct day.
    const rows = ledgerRows([
      line("a", "2025-03-22"),
      line("b", "2025-03-21"),
      line("c", "2025-03-22"),
      line("d", null),
    ]);
    expect(rows.map((row) => (row.type === "day" ? row.label : row.key))).toEqual([
      "۲ فروردین ۱۴۰۴",
      "a",
      "۱ فروردین ۱۴۰۴",
      "b",
      "۲ فروردین ۱۴۰۴",
      "c",
      "بدون تاریخ",
      "d",
    ]);
    // The heading for the same day occurs twice, so its key cannot be the day alone.
    expect(new Set(rows.map(({ key }) => key)).size).toBe(rows.length);
  });

  // A blank description counts as none, and the entry number then becomes the title. With a
  // description, the number moves to the subtitle. With neither, a general title is used.
  test.each([
    [
      { description: "  ", entryNumber: 12 },
      { title: "سند ۱۲", subtitle: "" },
    ],
    [
      { description: "واریز", entryNumber: 12, referenceNo: "A7" },
      { title: "واریز", subtitle: "سند ۱۲ · مرجع A7" },
    ],
    [{ entryStatus: "DRAFT" }, { title: "سند حسابداری", subtitle: "قطعی‌نشده" }],
    [{ entryStatus: "REVERSED" }, { title: "سند حسابداری", subtitle: "برگشت‌خورده" }],
  ])("a line says %j", (line, texts) => {
    // The status is POSTED unless the row sets its own, because `line` is spread last. POSTED adds
    // no text to the subtitle.
    expect(ledgerLineTexts({ entryStatus: "POSTED", ...line })).toEqual(texts);
  });
});

describe("recent activity", () => {
  // This is 00:30 on 23 March in Tehran (UTC+3:30), so documents of 22 March belong to yesterday.
  const NOW = new Date("2025-03-22T21:00:00Z");
  // Shared by both documents, so that they tie on day and creation time.
  const stamp = {
    effectiveDate: "2025-03-22",
    createdAt: "2025-03-22T08:00:00Z",
    status: "POSTED",
    number: 1,
    total: "10",
  };
  // The cash line has no `methodLabel`, so its text must come from the method code. With neither
  // party nor description, the title falls back to the direction label.
  const receipt = {
    ...stamp,
    id: "1",
    direction: "RECEIPT",
    directionLabel: "دریافت",
    party: null,
    description: null,
    lines: [{ method: "CASH" }, { method: "CHEQUE", methodLabel: "چک بانکی" }],
  } as unknown as TreasuryVoucher;
  // Has the same id as the receipt, so keys in the feed need the kind of document as a prefix.
  // Being on credit, it shows "نسیه" in the subtitle, not the name of the paying account.
  const expense = {
    ...stamp,
    id: "1",
    kind: "EXPENSE",
    kindLabel: "هزینه",
    party: { id: "p1", displayName: "قبض" },
    description: "اجاره",
    accountsSummary: "اجارهٔ مغازه",
    isCredit: true,
    paidFromAccount: { id: "2", name: "بانک" },
  } as unknown as ExpenseDocument;

  test("titles and details of both kinds", () => {
    const [first, second] = mergeActivity([receipt], [expense]);
    expect(first).toMatchObject({
      key: "voucher:1",
      title: "دریافت",
      subtitle: "دریافت · نقد، چک بانکی",
      flow: "in",
    });
    expect(second).toMatchObject({
      title: "اجاره",
      subtitle: "هزینه · اجارهٔ مغازه · نسیه",
      partyId: "p1",
      flow: "out",
    });
  });

  test("newest first, undated last", () => {
    const later = { ...expense, id: "2", createdAt: "2025-03-22T09:00:00Z" };
    const undated = { ...receipt, id: "3", effectiveDate: "" };
    // The undated receipt is passed first, so it comes last only if the feed is really sorted. On
    // equal times the voucher precedes the expense.
    const feed = mergeActivity([undated, receipt], [expense, later]);
    expect(feed.map(({ key }) => key)).toEqual(["expense:2", "voucher:1", "expense:1", "voucher:3"]);
    expect(groupActivityByDay(feed, NOW).map(({ label, items }) => [label, items.length])).toEqual([
      ["دیروز", 3],
      ["بدون تاریخ", 1],
    ]);
  });

  test("days are those of Tehran", () => {
    const label = (date: string) => activityDayLabel(date, NOW);
    // 20:31 UTC is 00:01 on 23 March in Tehran and 20:29 UTC is 23:59 on 22 March, so two minutes
    // separate today from yesterday. The year is added only for the date in an earlier Jalali
    // year.
    expect(["2025-03-22T20:31:00Z", "2025-03-22T20:29:00Z", "2025-03-21", "2025-03-01"].map(label)).toEqual([
      "امروز",
      "دیروز",
      "۱ فروردین",
      "۱۱ اسفند ۱۴۰۳",
    ]);
  });
});

describe("moves of a cheque", () => {
  const moves = (direction: ChequeRecord["direction"], status: ChequeRecord["status"]) =>
    splitChequeMoves(nextChequeMoves({ kind: "NORMAL", direction, status }));

  // An undefined label means that there is no main button: an endorsed cheque has only a secondary
  // move.
  test.each([
    ["RECEIVED", "IN_HAND", "خواباندن به حساب", ["CLEARED", "BOUNCED", "RETURNED", "CANCELLED"]],
    ["RECEIVED", "DEPOSITED", "وصول شد", ["BOUNCED"]],
    ["RECEIVED", "BOUNCED", "خواباندن دوباره به حساب", ["RETURNED"]],
    ["RECEIVED", "ENDORSED", undefined, ["BOUNCED"]],
    ["ISSUED", "ISSUED", "پاس شد", ["BOUNCED", "CANCELLED"]],
  ] as const)("%s, %s: the main button is %s", (direction, status, label, others) => {
    const { primary, secondary } = moves(direction, status);
    expect(primary?.label).toBe(label);
    expect(secondary.map(({ toStatus }) => toStatus)).toEqual(others);
    // Compares with the domain's own list, so no permitted move is lost in the split: a received
    // cheque in hand has 4 + 1 = 5.
    expect(chequeActionsFrom("NORMAL", status, direction)).toHaveLength(others.length + (primary ? 1 : 0));
  });

  test("the days on which a move may have happened", () => {
    // Already 00:30 on 21 March in Tehran, so today is the 21st and yesterday the 20th.
    const now = new Date("2024-03-20T21:00:00Z");
    const days = (options: Parameters<typeof chequeDateChoices>[1]) =>
      chequeDateChoices(now, options).map(({ value }) => value);
    expect(days({})).toEqual(["2024-03-21", "2024-03-20"]);
    // The earliest moment falls on today in Tehran, which removes yesterday from the choices.
    expect(days({ earliest: "2024-03-21T05:00:00Z" })).toEqual(["2024-03-21"]);
    // A past due date is offered as a third choice if it is not before `earliest`; a future one,
    // as below, is left out.
    expect(days({ dueDate: "2024-03-11", earliest: "2024-03-01" })).toEqual([
      "2024-03-21",
      "2024-03-20",
      "2024-03-11",
    ]);
    expect(days({ dueDate: "2024-04-11" })).toHaveLength(2);
    // The reverted event and the one with an unreadable date are both ignored, which leaves 1
    // March although 9 March is later.
    const events = [
      { eventDate: "2024-03-01" },
      { eventDate: "2024-03-09", reverted: true },
      { eventDate: "?" },
    ];
    expect(latestChequeEventDate(events)).toEqual(new Date("2024-03-01"));
  });

  test("what needs the user now", () => {
    const cheque = (direction: "RECEIVED" | "ISSUED", status: ChequeRecord["status"], daysToDue: number) =>
      chequeAttention({ direction, status, daysToDue }) !== null;
    // A received cheque in hand needs attention once its due day has passed, but an issued one
    // already on that day. A deposited cheque does not, even 9 days late, and a bounced one does
    // with 5 days still to go.
    expect([
      cheque("RECEIVED", "IN_HAND", -1),
      cheque("RECEIVED", "IN_HAND", 0),
      cheque("RECEIVED", "DEPOSITED", -9),
      cheque("ISSUED", "ISSUED", 0),
      cheque("ISSUED", "ISSUED", 1),
      cheque("ISSUED", "BOUNCED", 5),
    ]).toEqual([true, false, false, true, false, true]);
  });

  test("a segment from a link", () => {
    // A link may give the segment as an array, of which the first part counts. An unknown name
    // gives null.
    expect([parseChequeSegment(["bounced", "due"]), parseChequeSegment("other")]).toEqual(["bounced", null]);
    expect([chequeSegmentView("active", "issued").view, chequeSegmentView("x", null).view]).toEqual([
      "in_hand",
      "due_week",
    ]);
  });
});
