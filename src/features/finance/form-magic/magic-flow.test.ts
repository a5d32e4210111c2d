/*
 * Runs FormMagicFlow without any dialogs, against a fake form and fake request and image tools.
 * Each test calls the flow as the dialogs would, answers or fails the collected requests by hand,
 * and then checks the published state and the form. Fake timers stand in for the pauses between
 * dialogs, so a phase reached through "switching" can be checked only after settle.
 */
import { FormMagicFlow, type FormMagicHost, type FormMagicState, MAGIC_AT_REST } from "./magic-flow";
import { emptyPlan } from "./plan";
import type { FormMagicResult } from "./reply";
import type { FormMagicRequest } from "./request";
import type { FormMagicPage } from "./source";

/**
 * Has no fields on purpose: the value written to the form comes from the fake apply below.
 */
const RESULT: FormMagicResult<"expense"> = { fields: {}, source: { currencyCode: "TMN" }, checks: [] };

function begin({ disabled = false } = {}) {
  let state: FormMagicState = MAGIC_AT_REST;
  const form = { amount: 0 };
  // Holds each request open until a test settles it, which lets a test act while the flow is
  // waiting.
  const answers: {
    request: FormMagicRequest;
    answer: (result: typeof RESULT) => void;
    fail: (error: Error) => void;
  }[] = [];
  const host: FormMagicHost<"expense"> = {
    target: "expense",
    disabled,
    getContext: () => ({}),
    apply: async () => {
      const before = form.amount;
      // Some forms look up data, such as prices, before they are filled.
      await Promise.resolve();
      form.amount = 5;
      return {
        plan: { ...emptyPlan({}), filled: ["مبلغ"] },
        undo: () => {
          form.amount = before;
        },
      };
    },
    pick: () => {},
  };
  let files = 0;
  const page = (uri: string): FormMagicPage => ({
    key: uri,
    uri,
    width: 1,
    height: 1,
    mimeType: "image/jpeg",
    fileName: uri,
  });
  const flow = new FormMagicFlow<"expense">(
    () => host,
    {
      request: (request) =>
        new Promise((answer, fail) => {
          answers.push({ request, answer, fail });
        }),
      prepareImage: async ({ uri }) => page(uri),
      // Appends a running number, so the resulting uri shows how many turns were made and in which
      // order.
      rotateImage: async (one) => ({ ...one, uri: `${one.uri}>${++files}` }),
    },
    (next) => {
      state = next;
    },
  );
  // State is read through a function because each publish replaces the object.
  return { flow, form, answers, host, now: () => state };
}

/**
 * Has to last longer than the switching delay of the flow. Advancing asynchronously also lets
 * pending promises continue.
 */
const settle = () => jest.advanceTimersByTimeAsync(300);
beforeEach(() => {
  jest.useFakeTimers();
  // No `ToastManager` is mounted here, so every toast logs a warning.
  jest.spyOn(console, "warn").mockImplementation(() => {});
});
afterEach(() => jest.useRealTimers());

test("a spoken note fills the form, and the user can take it back", async () => {
  const { flow, form, answers, now } = begin();
  flow.open();
  expect(now().phase).toBe("choose");
  flow.chooseVoice();
  expect(now().phase).toBe("switching");
  await settle();
  expect(now().phase).toBe("record");
  flow.onRecorded("note.m4a", 900);
  await settle();
  void flow.send();
  // Ignored, because the first call marks the flow as running before it awaits anything.
  void flow.send();
  await settle();
  expect(answers).toHaveLength(1);
  flow.open();
  expect(now().phase).toBe("processing");
  answers[0].answer(RESULT);
  await settle();
  expect(now()).toMatchObject({ phase: "idle", source: null, session: { summary: "۱ فیلد پر شد" } });
  expect(form.amount).toBe(5);
  flow.undo();
  expect([form.amount, now().session]).toEqual([0, null]);
});

test("a cancelled run writes nothing, not even when the form is being filled already", async () => {
  const { flow, form, answers, now } = begin();
  flow.onRecorded("note.m4a", 900);
  void flow.send();
  await settle();
  answers[0].answer(RESULT);
  // By now the response has arrived, and `apply` is filling the form.
  await Promise.resolve();
  await Promise.resolve();
  // The fill still writes 5; read then finds its signal aborted and calls undo, which restores 0.
  // Cancelling also frees the flow at once, so the next send can start.
  flow.cancelProcessing();
  void flow.send();
  await settle();
  expect(form.amount).toBe(0);
  // The second run is not disturbed by the end of the first.
  expect(now()).toMatchObject({ phase: "processing", session: null });
  answers[1].fail(new Error("خوانا نبود"));
  await settle();
  // The source is cleared only after success, so the same note can be sent again.
  expect(now()).toMatchObject({ phase: "confirm", error: "خوانا نبود", source: { uri: "note.m4a" } });
  expect(answers[0].request.signal.aborted).toBe(true);
});

test("pages are turned and sent as the user sees them", async () => {
  const { flow, answers, now } = begin();
  // The sixth photo is dropped: after "a" is removed, four pages are left of the five that were
  // kept.
  for (const name of ["a", "b", "c", "d", "e", "f"]) await flow.onPhotoPicked({ uri: name });
  void flow.rotatePage(1);
  void flow.rotatePage(1);
  // Both turns have already looked up the key "b", so removing the page before it does not
  // redirect them. The request waits for them and gives "b>1>2".
  flow.removePage(0);
  void flow.send();
  await settle();
  const { source } = answers[0].request;
  expect(source.kind === "PHOTO" && source.images.map(({ uri }) => uri)).toEqual(["b>1>2", "c", "d", "e"]);
  flow.leave();
  expect(answers[0].request.signal.aborted).toBe(true);
  // Leaving aborts the request without publishing a new phase.
  expect(now().phase).toBe("processing");
});

test("taken photos wait behind the button", async () => {
  const { flow, now } = begin();
  await flow.onPhotoPicked({ uri: "a" });
  flow.addPage();
  await settle();
  // The picker closes without a new photo, so "a" stays in the source and the next open goes
  // straight to the confirm dialog.
  flow.onPhotoPickerClosed();
  expect(now()).toMatchObject({ phase: "idle", source: { kind: "PHOTO" } });
  flow.open();
  expect(now().phase).toBe("confirm");
  flow.removePage(0);
  expect(now()).toMatchObject({ phase: "confirm", source: null });
  // With no pages left this leads to "choose", but from "confirm", so the switching delay applies
  // and settle is needed.
  flow.open();
  await settle();
  expect(now().phase).toBe("choose");

  const off = begin({ disabled: true });
  off.flow.open();
  expect(off.now().phase).toBe("idle");
});
