/*
 * Passes sample replies through `readReply` and `readAsset` together, to check which shapes give
 * an asset and which throw an error whose message can be shown to the user.
 */
import { asResult } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { readAsset } from "./asset-info";

const read = (body: unknown, name = "x") =>
  readReply(asResult({ ok: true, status: 200, body }), "خطا در آپلود فایل", readAsset(name)).payload;

/**
 * A complete record whose `userId` is numeric text and whose `status` is not among the known ones.
 */
const voice = {
  id: 4,
  assetId: "a",
  userId: "7",
  status: "DONE",
  createdAt: "2025-01-01",
  updatedAt: "2025-01-01",
};

test.each<[string, object, string?]>([
  ["wrapped once", { success: true, payload: { assetId: "a", asset: { name: "کارت.jpg", size: "12" } } }],
  ["wrapped twice", { data: { success: true, payload: { asset: { id: "a", name: "کارت.jpg", size: 12 } } } }],
  ["with a number for its id", { payload: { assetId: 5, asset: { name: "کارت.jpg", size: 12 } } }, "5"],
  ["not wrapped", { assetId: "a", asset: { name: "کارت.jpg", size: 12 }, photo: {} }],
])("a reply %s is read", (_, reply, id = "a") => {
  // The size "12" must become a number. The type and the width are in none of the replies, so
  // their defaults are expected.
  expect(read(reply, "local.jpg")).toMatchObject({
    id,
    name: "کارت.jpg",
    filename: "local.jpg",
    size: 12,
    type: "photo",
    width: null,
  });
});

test.each([
  ["refused", { success: false, message: "حجم زیاد است", payload: { assetId: "a" } }, "حجم زیاد است"],
  ["empty", { success: true }, "خطا در آپلود فایل"],
  ["without an id", { payload: { assetId: null, url: "/a.jpg" } }, "خطا در آپلود فایل"],
])("a reply %s fails", (_, reply, message) => {
  // Where the service sends no message, the fallback given to `readReply` is expected, not the
  // text of the `TypeError`.
  expect(() => read(reply)).toThrow(message);
});

test("an unknown state of a transcription counts as failed, half a record as none", () => {
  const voiceOf = (record: object) => read({ payload: { assetId: "a", voice: record } }).voice;
  expect(voiceOf(voice)).toMatchObject({ userId: 7, status: "FAILED", transcribedText: null });
  expect(voiceOf({ ...voice, createdAt: undefined })).toBeNull();
});
