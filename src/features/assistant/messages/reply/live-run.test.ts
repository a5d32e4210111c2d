/*
 * Checks what a reply in progress shows: the text that remains once markup is removed, and the
 * state and title of its trace.
 */
import type { ChatTask } from "@/domain/assistant/chat-task";
import { cleanPartialText, type LiveRun, liveTrace } from "./live-run";

// The first row covers a block that spans lines and tags in mixed case; the two spaces around the
// removed card stay, and only the outer ones are trimmed.
test.each([
  ['سلام <CardData>{"a":\n1}</CardData> پایان <tabledata>|</TABLEDATA>', "سلام  پایان"],
  ['سلام <CardData>{"type":', 'سلام {"type":'],
  ["<CardUtils>[]</CardUtils>", ""],
])("of %j is shown %j", (text, shown) => {
  expect(cleanPartialText(text)).toBe(shown);
});

/**
 * The id and ordinal can be the same for each step, because the title depends on a step's status
 * and label alone.
 */
const step = (toolName: string, status = "PENDING"): ChatTask => ({ id: 1, ordinal: 1, toolName, status });

test.each<[LiveRun, boolean, string | null]>([
  [{ active: true }, false, "running در حال بررسی درخواست"],
  [{ active: true }, true, null],
  [{ messageStatus: "EXECUTING", headerMessage: "جمع می‌زنم" }, true, "running جمع می‌زنم"],
  [
    { messageStatus: "EXECUTING", plannedTasks: [step("get_order", "DONE"), step("list_products")] },
    true,
    "running جستجوی محصولات",
  ],
  [{ messageStatus: "EXECUTING", plannedTasks: [step("do_it")] }, false, "running در حال انجام کار"],
  [{ messageStatus: "GENERATING", active: true }, false, "running در حال نوشتن پاسخ"],
  [{ messageStatus: "GENERATING", active: true }, true, null],
  [{ messageStatus: "PLANNING", active: true }, false, null],
  [{ messageStatus: "FAILED" }, true, "failed عملیات ناموفق بود"],
  [{ errorText: "قطع شد" }, false, "failed قطع شد"],
])("%j with text %s: %s", (run, hasText, expected) => {
  // State and title are joined into one string, while a null trace stays null and so matches the
  // rows that expect none.
  const trace = liveTrace(run, hasText);
  expect(trace && `${trace.state} ${trace.title}`).toBe(expected);
});
