/*
 * Checks the upload queue with a fake upload that stays pending until the test settles it. Tests
 * add files, drive the recorded uploads by hand, and compare the queue's snapshot as short "url
 * status" strings.
 */
import type { StudioUploadResult } from "../upload-input";
import { createStudioUploadQueue, type StudioPickedFile } from "./upload-queue";

type Upload = {
  uri: string;
  signal: AbortSignal;
  report: (percent: number) => void;
  arrive: (assetId: string) => Promise<void>;
  fail: (message: string) => Promise<void>;
};

/**
 * An upload is recorded in the same tick as `add`, so tests can use `uploads` right away; a retry
 * appends a new entry.
 */
function openQueue() {
  const uploads: Upload[] = [];
  const queue = createStudioUploadQueue(
    ({ uri }, signal, report) =>
      new Promise<StudioUploadResult>((resolve, reject) => {
        uploads.push({
          uri,
          signal,
          report,
          // Being async, it can be awaited, which gives the queue time to handle the result before
          // the next assertion.
          arrive: async (assetId) => resolve({ assetId, asset: { id: assetId, url: `server/${assetId}` } }),
          fail: async (message) => reject(new Error(message)),
        });
      }),
  );
  const add = (target: "SOURCE" | "LOGO", ...uris: string[]) =>
    queue.add(
      uris.map((uri): StudioPickedFile => ({ uri })),
      target,
    );
  const shown = () => queue.getSnapshot().map(({ url, status }) => `${url} ${status}`);
  return { queue, uploads, add, shown };
}

test("there is room for four photos, and each reports how far it is", async () => {
  const { uploads, add, shown, queue } = openQueue();
  add("SOURCE", "a", "b", "c");
  // Three of the four places are taken, so "d" fits and "e" is dropped without an upload.
  add("SOURCE", "d", "e");
  expect(uploads.map(({ uri }) => uri)).toEqual(["a", "b", "c", "d"]);
  // Progress is rounded: 99.6 becomes 100 and means "processing", while 40.2 becomes 40 and stays
  // "uploading".
  uploads[0].report(99.6);
  uploads[1].report(40.2);
  await uploads[2].arrive("3");
  await uploads[3].fail("Bad gateway");
  expect(shown()).toEqual(["a processing", "b uploading", "server/3 uploaded", "d error"]);
  expect(queue.getSnapshot()[3].error).toBe("بارگذاری تصویر ناموفق بود");
  // The retry is the fifth call of the fake, hence `uploads[4]` below.
  queue.retry(queue.getSnapshot()[3].localId ?? "");
  await uploads[4].arrive("4");
  expect(shown()[3]).toBe("server/4 uploaded");
});

test("a new logo takes the place of the old one, whose late reply changes nothing", async () => {
  const { uploads, add, shown } = openQueue();
  add("LOGO", "old");
  add("LOGO", "new");
  expect(uploads[0].signal.aborted).toBe(true);
  // The replaced logo's upload is no longer registered as running, so its result is ignored.
  await uploads[0].arrive("1");
  expect(shown()).toEqual(["new uploading"]);
});

test("a photo that is taken out ends its upload, the others go on; closing marks what was not done", async () => {
  const { queue, uploads, add, shown } = openQueue();
  add("SOURCE", "a", "b", "c");
  // Only "b" is missing from the returned list, so only its signal is aborted; "a" and "c" keep
  // uploading in their new order.
  queue.replace("SOURCE", (current) => [current[2], current[0], { id: "9", url: "server/9" }]);
  expect(uploads.map(({ signal }) => signal.aborted)).toEqual([false, true, false]);
  await uploads[2].arrive("3");
  // Only "a" is still under way and becomes an error. The uploaded picture and the one from the
  // server, which has no status, are left alone.
  queue.cancelPending();
  expect(shown()).toEqual(["server/3 uploaded", "a error", "server/9 undefined"]);
});
