/*
 * Checks when a composer session sends a message, holds it back or restores it, using the asset
 * and barcode stores together with a test service. `compose` replaces the screen with a plain
 * object that the session reads and changes through its callbacks. `attach` puts an uploading
 * photo in the store and returns the promise of its upload, so a test can act before the upload
 * ends. The tests share the stores, which is why they are emptied before each one.
 */
import { useAuthStore } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";
import { useBarcodeStore } from "@/media/scan/barcode-store";
import { useAssetStore } from "@/media/uploads/asset-store";
import { uploadDraftAsset } from "@/media/uploads/draft-assets";
import { Toast } from "@/ui/toast";
import { startService } from "../../../../test/service";
import { connectUploads } from "../../../../test/uploads";
import { ComposeSession } from "./compose-session";

const KEY = "41";
const { service, signIn } = startService();
connectUploads(service);
const drafts = () => useAssetStore.getState().chats[KEY]?.assets ?? [];

/**
 * `reply` is what `onSend` returns. The default, undefined, counts as accepted, since only false
 * or a rejection brings the message back.
 */
function compose(text: string, reply: unknown = undefined) {
  const screen = { text, isWaiting: false, sent: [] as unknown[][], disabled: false };
  const session = new ComposeSession({
    // Builds the state anew on each call, so the session sees a change that a test makes to
    // `screen` halfway.
    now: () => ({
      key: KEY,
      text: screen.text,
      disabled: screen.disabled,
      onSend: (...message) => {
        screen.sent.push(message);
        return reply;
      },
    }),
    setText: (change) => {
      screen.text = change(screen.text);
    },
    setWaiting: (isWaiting) => {
      screen.isWaiting = isWaiting;
    },
  });
  return { screen, session };
}

function attach() {
  const file = { uri: "data:image/jpeg;base64,AAAA", name: "عکس.jpg", mimeType: "image/jpeg" };
  const id = useAssetStore.getState().addAsset(KEY, { ...file, status: "uploading", progress: 0 });
  // The stores start empty and each test attaches one file, so the first draft is the one just
  // added.
  return uploadDraftAsset(KEY, { ...drafts()[0], id });
}

/**
 * Filled by the mock of `Toast.show`, so tests can compare what the user would have been told.
 */
let toasts: unknown[];
beforeEach(async () => {
  service.enter("sample shop");
  await signIn("owner");
  useAssetStore.setState({ chats: {} });
  useBarcodeStore.setState({ chats: {} });
  toasts = [];
  jest.spyOn(Toast, "show").mockImplementation((toast) => String(toasts.push(toast)));
  jest.spyOn(console, "error").mockImplementation(() => {});
});
afterEach(() => jest.restoreAllMocks());

/**
 * Awaiting the upload is not enough, because the session continues in promise callbacks after it;
 * a timer fires once those have run.
 */
const quiet = () => new Promise((done) => setTimeout(done, 5));

test("a message waits for its photo and then goes out by itself", async () => {
  const upload = attach();
  const { screen, session } = compose("این را ثبت کن");
  session.pressSend();
  expect(screen).toMatchObject({ isWaiting: true, sent: [] });
  await upload;
  await quiet();
  expect(screen).toMatchObject({ isWaiting: false, text: "" });
  expect(screen.sent).toEqual([["این را ثبت کن", [expect.any(String)], undefined]]);
  expect(drafts()).toEqual([]);
});

// The second press changes the session's wait number, so the first wait finds itself outdated when
// the upload ends and returns without sending.
test("a second press ends the wait, and nothing is sent", async () => {
  const upload = attach();
  const { screen, session } = compose("سلام");
  session.pressSend();
  session.pressSend();
  await upload;
  await quiet();
  expect(screen).toMatchObject({ isWaiting: false, sent: [], text: "سلام" });
});

// The last column holds the expected toast titles. A change of business has already emptied the
// asset store, so `leave` finds no files and stays silent.
test.each([
  ["the chat", () => {}, ["پیام هنوز ارسال نشده است"]],
  ["the business", () => useBusinessStore.setState({ currentBusinessId: "yas" }), []],
])("leaving %s while a photo is being uploaded sends nothing", async (_, change, told) => {
  const upload = attach();
  const { screen, session } = compose("سلام");
  session.pressSend();
  change();
  session.leave();
  await upload;
  await quiet();
  expect(screen.sent).toEqual([]);
  expect(toasts).toMatchObject(told.map((text1) => ({ text1 })));
});

// The upload is awaited before the press, so the draft has already failed by then; clearing
// `toasts` leaves just what the press itself shows.
test("a failed file holds the message back", async () => {
  service.next("/v0/assets/upload", { refuse: "حجم فایل زیاد است" });
  await attach();
  const { screen, session } = compose("سلام");
  toasts.length = 0;
  session.pressSend();
  expect(screen.sent).toEqual([]);
  expect(toasts).toMatchObject([{ text1: "یکی از پیوست‌ها آپلود نشد" }]);
});

// The text is typed after the composer was emptied but before the refusal is handled. An empty
// composer gets the message alone; otherwise the message goes on the line above.
test.each([
  ["", "سلام"],
  ["متن تازه", "سلام\nمتن تازه"],
])("a refused message comes back, before what was written since: %j", async (written, shown) => {
  await attach();
  useBarcodeStore.getState().addBarcode(KEY, "123", "ean13");
  const { screen, session } = compose("سلام", Promise.resolve(false));
  session.pressSend();
  screen.text = written;
  await quiet();
  expect(screen.text).toBe(shown);
  expect(drafts()).toMatchObject([{ status: "uploaded" }]);
  expect(useBarcodeStore.getState().chats[KEY].barcodes).toMatchObject([{ value: "123" }]);
});

// No session takes part here: the stores have to empty themselves when the business or the user
// changes.
test.each([
  ["another business", () => useBusinessStore.setState({ currentBusinessId: "yas" })],
  ["a sign-out", () => useAuthStore.getState().clearAuthState()],
])("%s leaves nothing of the last one in a composer", async (_, change) => {
  await attach();
  useBarcodeStore.getState().addBarcode(KEY, "123", "ean13");
  await change();
  expect([useAssetStore.getState().chats, useBarcodeStore.getState().chats]).toEqual([{}, {}]);
});

// The text is sent untrimmed, and the missing files are passed as undefined, not as an empty list.
test("nothing but spaces is no message, spaces with a barcode are", () => {
  const { screen, session } = compose("  ");
  session.pressSend();
  expect(screen.sent).toEqual([]);
  useBarcodeStore.getState().addBarcode(KEY, "123", "ean13");
  session.pressSend();
  expect(screen.sent).toEqual([["  ", undefined, ["123"]]]);
});
