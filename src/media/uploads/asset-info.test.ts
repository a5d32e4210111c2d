import { readUploadReply } from "./asset-info";

const voice = {
  id: 4,
  assetId: "a",
  userId: "7",
  status: "DONE",
  createdAt: "2025-01-01",
  updatedAt: "2025-01-01",
};

test.each([
  ["wrapped once", { success: true, payload: { assetId: "a", asset: { name: "کارت.jpg", size: "12" } } }],
  ["wrapped twice", { data: { success: true, payload: { asset: { id: "a", name: "کارت.jpg", size: 12 } } } }],
  ["not wrapped", { assetId: "a", asset: { name: "کارت.jpg", size: 12 }, photo: {} }],
])("a reply %s is read", (_, reply) => {
  expect(readUploadReply(reply, "local.jpg")).toMatchObject({
    id: "a",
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
  ["without a usable id", { payload: { assetId: 5 } }, "پاسخ آپلود معتبر نیست (شناسه فایل یافت نشد)"],
])("a reply %s fails", (_, reply, message) => {
  expect(() => readUploadReply(reply, "x")).toThrow(message);
});

test("an unknown state of a transcription counts as failed, half a record as none", () => {
  const read = (record: object) => readUploadReply({ payload: { assetId: "a", voice: record } }, "x").voice;
  expect(read(voice)).toMatchObject({ userId: 7, status: "FAILED", transcribedText: null });
  expect(read({ ...voice, createdAt: undefined })).toBeNull();
});
