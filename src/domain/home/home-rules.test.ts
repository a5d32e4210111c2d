/*
 * Checks the rules of the home tab on literal inputs: how ages are worded, which permissions open
 * which module, how the attention queue is split into lanes, and which keys belong to reviews. The
 * age functions take the clock as an argument, so every expected age is counted from the constant
 * `now` and not from the time of the run.
 */
import type { PermissionKey } from "../access/permission-records";
import { dataAge, eventAge } from "./ages";
import { isAttentionReviewKey, SNOOZABLE_ATTENTION_KEYS } from "./attention-contract";
import { attentionLanes } from "./attention-queue";
import { showsHomeModule } from "./modules";

const now = Date.parse("2026-03-01T12:00:00Z");
/**
 * A negative number of minutes gives a time after `now`, as in the first row below.
 */
const ago = (minutes: number) => new Date(now - minutes * 60_000).toISOString();

test.each([
  [ago(-30), "همین حالا", "کمتر از یک ساعت پیش"],
  [ago(0.4), "همین حالا", "کمتر از یک ساعت پیش"],
  [ago(0.5), "۱ دقیقه پیش", "کمتر از یک ساعت پیش"],
  [ago(59.7), "۱ ساعت پیش", "۱ ساعت پیش"],
  [ago(90), "۲ ساعت پیش", "۲ ساعت پیش"],
  [ago(23 * 60 + 40), "۱ روز پیش", "۱ روز پیش"],
  [ago(36 * 60), "۲ روز پیش", "۲ روز پیش"],
  ["soon", "", ""],
  [undefined, "", ""],
])("%s was %s", (time, event, data) => {
  expect(eventAge(time, now)).toBe(event);
  expect(dataAge(time, now)).toBe(data);
});

// The last row holds `studio.create`, but `products.edit` is the `unless` of `studioWork` and
// closes it again.
test.each<[PermissionKey[], string[]]>([
  [["dashboard.view"], ["revenue", "financeCards"]],
  [["orders.view"], ["overdueDeposits"]],
  [["studio.create"], ["studioWork"]],
  [["studio.create", "products.edit"], []],
])("with %j the home tab shows %j", (held, shown) => {
  const names = ["revenue", "financeCards", "overdueDeposits", "studioWork"] as const;
  expect(names.filter((name) => showsHomeModule(name, (key) => held.includes(key)))).toEqual(shown);
});

test("a queue without some of its members has empty lanes", () => {
  const empty = { now: [], improvement: [], hidden: [], failedSources: [], pulse: undefined };
  expect(attentionLanes(null)).toEqual(empty);
  expect(attentionLanes({ pulse: null })).toEqual(empty);
});

test("a lane of another name takes up what cannot wait, or what can", () => {
  // The lanes become "NOW" and "IMPROVEMENT", so the split expected below follows `snoozable`.
  const item = (key: string, snoozable: boolean) => ({
    key,
    lane: key.toUpperCase(),
    severity: "",
    title: "",
    action: { key: "", label: "" },
    snoozable,
  });
  const [work, idea] = [item("now", false), item("improvement", true)];
  expect(attentionLanes({ items: [work, idea] })).toMatchObject({ now: [work], improvement: [idea] });
});

test("keys of reviews and of what can wait", () => {
  // The prefix alone is not a review key; something must follow it.
  expect(["attention.", "attention.7", "orders.to_ship"].map(isAttentionReviewKey)).toEqual([
    false,
    true,
    false,
  ]);
  expect(SNOOZABLE_ATTENTION_KEYS).toHaveLength(9);
});
