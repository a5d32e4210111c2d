/*
 * Runs `CaptureQueue` against a service and an upload connection that are started afresh before
 * each test. The tests add photos, wait for the queue to settle, and compare its store with the
 * requests that the service received. Along the way they make uploads or requests fail, or close
 * the intake on the server, to see how the queue recovers.
 */
import { startService } from "../../../../test/service";
import { connectUploads } from "../../../../test/uploads";
import { CaptureQueue, remainingPhotos } from "./capture-queue";

const PHOTO = { uri: "data:image/jpeg;base64,AAAA", mimeType: "image/jpeg" };
const INTAKES = "/v0/shop-start/intakes";

let app: ReturnType<typeof startService>;
let uploads: ReturnType<typeof connectUploads>;
let queue: CaptureQueue;

const state = () => queue.state.getState();
/**
 * With `compressed: true` the photos skip `compressImage` and start as "waiting".
 */
const add = (count: number) =>
  Promise.all(Array.from({ length: count }, () => queue.add(PHOTO, { compressed: true })));
const posts = (path: RegExp) =>
  app.calls().filter((call) => call.startsWith("POST") && path.test(call)).length;
const CLOSED = { refuse: { status: 409, code: "SHOP_START_INTAKE_CLOSED", message: "بسته شده است." } };

beforeEach(async () => {
  app = startService();
  uploads = connectUploads(app.service);
  await app.signIn("owner");
  queue = new CaptureQueue();
  queue.open();
  // Without photos this resolves at once with zero counts; it does not wait for the intake that
  // `open` requested.
  await queue.whenComplete();
});
afterEach(() => queue.close());

it("brings each photo into one intake, and no more than fit", async () => {
  // `add` checks the room and appends the photo before its first `await`, so even simultaneous
  // calls count each other: the twelfth takes the last place and the thirteenth gets false.
  expect(await add(13)).toEqual([...Array(12).fill(true), false]);
  expect(await queue.whenSettled()).toEqual({ inFlight: 0, failed: 0, sent: 12 });
  expect(posts(/intakes$/)).toBe(1);
  expect(state().intake?.items).toHaveLength(12);
  expect(remainingPhotos(state())).toBe(0);

  // When the camera is opened again, it continues with the same intake, which is full.
  const next = new CaptureQueue();
  next.open();
  // The reply with the intake has not arrived, so `heldBefore` is still 0 and the queue accepts
  // the photo. Afterwards 12 - 12 - 1 gives -1, which `remainingPhotos` raises to 0.
  await next.add(PHOTO, { compressed: true });
  expect(await next.whenSettled()).toMatchObject({ failed: 1 });
  expect(remainingPhotos(next.state.getState())).toBe(0);
  next.close();
});

it("tries a failed photo again from where it stopped", async () => {
  uploads.isDown = true;
  await add(1);
  expect(await queue.whenSettled()).toMatchObject({ failed: 1 });
  // The upload itself failed, so there is no `assetId` and a retry has to upload again.
  expect(state().shots[0]).toMatchObject({ refused: false, assetId: null });

  uploads.isDown = false;
  const { id = "" } = state().intake ?? {};
  app.service.next(`${INTAKES}/${id}/photos`, { lost: true });
  queue.retry(state().shots[0].key);
  expect(await queue.whenSettled()).toMatchObject({ failed: 1 });
  // The photo is uploaded by now and keeps its `assetId`, so the next retry goes straight to the
  // intake and this count must not grow.
  const sent = uploads.sent.length;
  queue.retry(state().shots[0].key);
  expect(await queue.whenSettled()).toMatchObject({ sent: 1 });
  expect(uploads.sent).toHaveLength(sent);
});

it("goes on in one new intake when the server has closed the first", async () => {
  await add(1);
  await queue.whenSettled();
  const first = state().intake?.id ?? "";
  // Finishes the intake without the queue, which therefore still takes it for open when the next
  // photos are sent.
  await app.service.request(`${INTAKES}/${first}/finish`, {
    method: "POST",
    headers: Object.fromEntries(app.sent[app.sent.length - 1].headers),
  });
  await add(2);
  expect(await queue.whenSettled()).toMatchObject({ sent: 3 });
  expect(posts(/intakes$/)).toBe(2);
  expect(state().intake?.items).toHaveLength(2);
  // The first photo was sent to the old intake and no longer counts: 12 - 0 - 2 = 10.
  expect(remainingPhotos(state())).toBe(10);

  // If the retry in a new intake is rejected too, the photo fails. Removing the photo makes room for another.
  const second = state().intake?.id ?? "";
  // Two refusals, because `#send` tries once more after asking for an intake again. With one, the
  // photo would still get through.
  app.service.next(`${INTAKES}/${second}/photos`, CLOSED);
  app.service.next(`${INTAKES}/${second}/photos`, CLOSED);
  await add(1);
  expect(await queue.whenSettled()).toMatchObject({ failed: 1 });
  expect(state().shots.at(-1)).toMatchObject({ refused: true, error: "بسته شده است." });
  const remaining = remainingPhotos(state());
  queue.remove(state().shots.at(-1)?.key ?? "");
  expect(remainingPhotos(state())).toBe(remaining + 1);
});

it("is complete only when the photos that are still being picked have arrived too", async () => {
  let pick = () => {};
  const picking = new Promise<void>((resolve) => {
    pick = resolve;
  });
  void queue.gather(picking.then(() => add(2)));
  const complete = queue.whenComplete();
  // This photo settles while the picker is still open, so `complete` must stay pending. It
  // resolves after `pick` with 1 + 2 = 3 photos.
  await add(1);
  await queue.whenSettled();
  pick();
  expect(await complete).toEqual({ inFlight: 0, failed: 0, sent: 3 });
});
