/*
 * Checks which note, if any, `practiceNoteOf` picks, with one table row per case. A row gives the
 * shop state, the overrides for a live shop that has a practice copy and no seen notes, and the
 * expected note.
 */
import type { ShopStartState } from "@/features/shop-start/records";
import { PUBLISHED_NOTE_WITHIN_MS, practiceNoteOf } from "./practice-notes";

/**
 * A fixed time makes the ages exact, so the row at `PUBLISHED_NOTE_WITHIN_MS` tests the limit
 * itself.
 */
const now = Date.parse("2026-12-20T12:00:00Z");
/**
 * A negative `ms` gives a time after `now`, which is how `published(-1)` lies in the future.
 */
const before = (ms: number) => new Date(now - ms).toISOString();
const published = (ms: number, status = "done") => ({
  stage: "published",
  publish: { status, finishedAt: before(ms) },
});
const unseen = { welcome: false, published: false };

test.each<[string, object | undefined, object, string | null]>([
  [
    "practice with a product of its own",
    { stage: "site", products: { own: 1 } },
    { isSandbox: true },
    "welcome",
  ],
  ["practice without one", { stage: "site", products: { own: 0 } }, { isSandbox: true }, null],
  [
    "practice that was welcomed",
    { stage: "site", products: { own: 1 } },
    { isSandbox: true, seen: { ...unseen, welcome: true } },
    null,
  ],
  ["a shop just published", published(0), {}, "published"],
  ["one published two weeks ago", published(PUBLISHED_NOTE_WITHIN_MS), {}, null],
  ["one published tomorrow", published(-1), {}, null],
  ["one that failed to", published(0, "failed"), {}, null],
  ["one without a practice copy", published(0), { hasPractice: false }, null],
  ["one not read yet", undefined, {}, null],
])("%s", (_, state, more, note) => {
  // `more` comes last so that a row can override the defaults.
  const shop = { isSandbox: false, hasPractice: true, seen: unseen, now, ...more };
  expect(practiceNoteOf({ ...shop, state: state as ShopStartState | undefined })).toBe(note);
});
