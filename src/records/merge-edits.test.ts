/*
 * Checks which value is sent for each field when a form is saved after its record may have changed
 * elsewhere: the typed one, the latest one or none.
 */
import { mergeEdits, mergeIntoLatest } from "./merge-edits";

/**
 * The space after the name is deliberate: typing the name without it must not count as a change.
 */
const filled = { name: "لیلا ", email: "a@b.ir", parentId: 3, images: ["a"], note: null };

test.each([
  ["an untouched field keeps what a colleague has changed", { name: "لیلا" }, { name: "سارا" }],
  ["an emptied text is sent empty", { email: "" }, { email: "" }],
  ["a choice that was taken back is sent", { parentId: null }, { parentId: null }],
  ["a field that was empty and still is takes the new text", { note: undefined }, { note: "همسایه" }],
  ["a list counts as one field", { images: ["a", "b"] }, { images: ["a", "b"] }],
  ["a field that the user may not change stays", { email: undefined }, { email: "c@d.ir" }],
])("%s", (_, typed, sent) => {
  const latest = { name: "سارا", email: "c@d.ir", parentId: 4, images: ["c"], note: "همسایه" };
  expect(mergeEdits(typed, filled, latest)).toEqual(sent);
});

test("without the latest record only changes are sent", () => {
  expect(Object.keys(mergeEdits({ ...filled, name: "سارا" }, filled))).toEqual(["name"]);
});

test("a field that is put back after a lost reply is sent again", async () => {
  const before = { name: "لیلا", note: "" };
  const latest = { name: "سارا", note: "نزدیک پل" };
  // Both saves must pass the same `before` object, because the fields already sent are remembered
  // for that object.
  const save = (typed: object) => mergeIntoLatest(typed, before, async () => latest);
  await save({ name: "سارا", note: "" });
  // The name equals the filled one again, but the first save sent it, so the typed value wins over
  // the latest. The note was never changed and takes the latest text.
  expect(await save(before)).toEqual({ name: "لیلا", note: "نزدیک پل" });
});
