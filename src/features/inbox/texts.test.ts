import type { ConversationEvent } from "@/domain/inbox/records";
import { describeEvent } from "./describe-event";
import { contactInitials, contactName } from "./texts";
import { formatAhead, formatListTime } from "./times";

const now = new Date(2026, 11, 23, 15, 30);
const on = (days: number, hour = 9) => new Date(2026, 11, 23 + days, hour, 5);

test.each([
  [on(0), "۰۹:۰۵"],
  [on(-1, 23), "دیروز"],
  [on(-6), "پنجشنبه"],
  [on(-200), "۱۶ خرداد"],
  [on(-300), "۷ اسفند ۱۴۰۴"],
  ["نه", ""],
])("a row of %s reads %s", (time, text) => {
  expect(formatListTime(time, now)).toBe(text);
});

test("what will end says when", () => {
  expect([on(0, 20), on(1), on(3)].map((time) => formatAhead(time, now))).toEqual([
    "امروز ۲۰:۰۵",
    "فردا ۰۹:۰۵",
    "۵ دی ۰۹:۰۵",
  ]);
});

test.each([
  [{ displayName: " مریم احمدی راد " }, "مریم احمدی راد", "ما"],
  [{ displayName: " ", username: "naroon" }, "@naroon", "na"],
  [{}, "مشتری", "؟"],
])("%j is called %s", (contact, name, initials) => {
  expect([contactName({ contact }), contactInitials({ contact })]).toEqual([name, initials]);
});

const nameOf = (id: number | null | undefined) => (id === 1 ? "شما" : "علی");
test.each<[string, Partial<ConversationEvent>, string]>([
  ["STATUS_CHANGED", { actorAdminId: 1, data: { to: "RESOLVED" } }, "شما وضعیت را «بسته‌شده» کردید"],
  ["STATUS_CHANGED", { actorAdminId: 2, data: { to: "NEW" } }, "علی وضعیت را تغییر داد"],
  ["ASSIGNED", { actorAdminId: 1, data: { to: 1 } }, "شما گفتگو را به عهده گرفتید"],
  ["ASSIGNED", { actorAdminId: 1, data: { assigneeAdminId: 2 } }, "شما گفتگو را به علی سپردید"],
  ["RESPONDER_CHANGED", { data: { to: { responder: "HUMAN" } } }, "پاسخگو: همکاران"],
  ["TAG_ADDED", { actorKind: "RULE" }, "پاسخ خودکار برچسب «» را افزود"],
  ["SOMETHING_NEW", {}, ""],
])("%s with %j reads %j", (type, more, sentence) => {
  const event = { id: 1, conversationId: 1, type, actorKind: "ADMIN", createdAt: "", ...more };
  expect(describeEvent(event, nameOf)).toBe(sentence);
});
