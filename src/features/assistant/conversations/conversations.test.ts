/*
 * Pins down the pure functions behind the conversation lists: how chats split into sections, which
 * preview line a chat gets, how an age is worded and where a week begins. Chats come from one
 * small factory, and expected texts are compared literally, so a change in wording or digit script
 * fails here. The date cases depend on the clock, which is passed in, read live or faked depending
 * on the function under test.
 */
import type { ChatSummary } from "@/domain/assistant/chat-records";
import { getConversationPreview, getConversationSections } from "./conversation-list";
import { getConversationTime, getRelativeTime, groupChatsByDate } from "./conversation-times";

/**
 * The id doubles as the seconds of `updatedAt`, so a higher id means a later update. This holds
 * for ids up to 59, beyond which the timestamp is invalid.
 */
const chat = (id: number, fields: Partial<ChatSummary> = {}): ChatSummary => ({
  id,
  createdAt: "2025-06-01T08:00:00Z",
  updatedAt: `2025-06-01T08:00:${String(id).padStart(2, "0")}Z`,
  ...fields,
});

test("live conversations stand apart, six finished ones follow, and what was put away is gone", () => {
  const live = { activity: { status: "AWAITING_INPUT" } };
  // Seven finished chats, one more than the section holds: id 1 has the oldest update and is the
  // one left out.
  const finished = [1, 2, 3, 4, 5, 6, 7].map((id) => chat(id, { activity: { status: "COMPLETED" } }));
  const { active, recent } = getConversationSections([
    ...finished,
    chat(8, live),
    chat(9, { ...live, archivedAt: "2025-06-02" }),
    chat(10, { deletedAt: "2025-06-02" }),
  ]);
  expect(active.map(({ id }) => id)).toEqual([8]);
  expect(recent.map(({ id }) => id)).toEqual([7, 6, 5, 4, 3, 2]);
});

test.each([
  [
    { status: "COMPLETED", preview: "## فروش **خوب**\n\n| [گزارش](https://x.ir) <b>روز</b> |" },
    "فروش خوب گزارش روز",
  ],
  [{ status: "THINKING", preview: "قبلی", headerMessage: "در حال جمع‌زدن" }, "در حال جمع‌زدن"],
  [{ status: "COMPLETED", preview: "قبلی", headerMessage: "در حال جمع‌زدن" }, "قبلی"],
  [{ status: "COMPLETED", preview: " ** " }, "برای ادامه گفتگو بزنید"],
])("the preview of %j", (activity, preview) => {
  expect(getConversationPreview({ activity })).toBe(preview);
});

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;

// A negative age stands for an event dated ahead of the phone's clock; it reads as "just now",
// like 59 seconds.
test.each([
  [-5 * MINUTE, "همین حالا"],
  [59_000, "همین حالا"],
  [5 * MINUTE, "۵ دقیقه پیش"],
  [DAY, "دیروز"],
])("a conversation of %i ms ago", (age, text) => {
  // One `now` serves both sides, so an age of exactly one day cannot drift between the two calls.
  const now = Date.now();
  expect(getConversationTime(new Date(now - age), now)).toBe(text);
});

// Months count as 30 days and years as 365, rounded down: 45 days give 1 month, 400 days give 1
// year.
test.each([
  [DAY, "دیروز"],
  [45 * DAY, "1 ماه پیش"],
  [400 * DAY, "1 سال پیش"],
])("the history calls %i ms", (age, text) => {
  expect(getRelativeTime(new Date(Date.now() - age))).toBe(text);
});

// The times carry no offset, so they parse as local time and the cases hold in any time zone. 6
// June 2025 is a Friday, six days after the Saturday that opens its week. 7 June is itself a
// Saturday, so the week has no earlier days and the evening before is already older.
test.each([
  ["2025-06-06T12:00:00", ["2025-06-06T00:10:00", "2025-05-31T00:00:00", "2025-05-30T23:59:00"]],
  ["2025-06-07T12:00:00", ["2025-06-07T00:10:00", null, "2025-06-06T23:59:00"]],
])("a week begins on Saturday: on %s", (now, [today, thisWeek, older]) => {
  jest.useFakeTimers({ now: new Date(now) });
  const chats = [today, thisWeek, older].flatMap((createdAt) => (createdAt ? [{ createdAt }] : []));
  expect(groupChatsByDate(chats)).toEqual({
    today: [{ createdAt: today }],
    thisWeek: thisWeek ? [{ createdAt: thisWeek }] : [],
    older: [{ createdAt: older }],
  });
  jest.useRealTimers();
});
