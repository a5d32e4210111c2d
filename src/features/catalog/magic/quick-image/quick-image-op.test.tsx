import { act } from "@testing-library/react";
import { studioOf } from "../../../../../local-service/studio/records";
import { mountHook } from "../../../../../test/mount-hook";
import { startService } from "../../../../../test/service";
import { QUICK_IMAGE_OP_PRESETS } from "../../product-form/quick-image-presets";
import { toPersianRunError } from "./run-quick-image-op";
import { useQuickImageOp } from "./use-quick-image-op";

const [transparent, white] = QUICK_IMAGE_OP_PRESETS;

async function openForm() {
  const app = startService();
  await app.signIn("owner");
  const told: unknown[] = [];
  const tell = (outcome: unknown) => void told.push(outcome);
  const editor = mountHook(() => useQuickImageOp({ onSuccess: tell, onError: tell }));
  const starts = () => app.calls().filter((call) => call === "POST /v0/assets/studio/runs");
  return { app, editor, told, starts };
}

beforeEach(() => void jest.useFakeTimers());
afterEach(() => void jest.useRealTimers());

test("a photo is edited once, however often it is pressed", async () => {
  const { editor, told, starts } = await openForm();
  await act(async () => {
    void editor.current.run({ inputAssetId: " picture-cookware ", preset: transparent });
    void editor.current.run({ inputAssetId: "picture-cookware", preset: white });
    await jest.advanceTimersByTimeAsync(1000);
  });
  expect([...editor.current.runningByAssetId]).toEqual([["picture-cookware", "REMOVE_BG"]]);
  await act(() => jest.advanceTimersByTimeAsync(8000));
  expect(starts()).toHaveLength(1);
  expect(editor.current.runningByAssetId.size).toBe(0);
  expect(told).toEqual([
    {
      inputAssetId: "picture-cookware",
      preset: transparent,
      outputAssetId: expect.any(String),
      outputUrl: expect.stringMatching(/^http/),
    },
  ]);
});

test("one picture is ordered, also when its reply was lost and the line went away", async () => {
  const { app, editor, told, starts } = await openForm();
  const ordered = () => studioOf(app.service.at("naroon")).runs.length;
  const before = ordered();
  const edit = (preset = white) =>
    act(async () => {
      void editor.current.run({ inputAssetId: "picture-cookware", preset });
      await jest.advanceTimersByTimeAsync(9000);
    });
  app.service.next("/v0/assets/studio/runs", { lost: true });
  await edit();
  expect(told).toEqual([{ inputAssetId: "picture-cookware", message: expect.stringMatching(/تلاش/) }]);

  const [run] = studioOf(app.service.at("naroon")).runs;
  app.service.next(`/v0/assets/studio/runs/${run.id}`, { lost: true });
  await edit();
  expect(told[1]).toMatchObject({ outputAssetId: expect.any(String) });
  expect([starts().length, ordered() - before]).toEqual([2, 1]);

  // Now that the picture has arrived, each further edit orders a new one.
  await edit();
  await edit(transparent);
  expect(ordered() - before).toBe(3);
});

test("a refusal is told in the server's words, an English one in ours", async () => {
  const { app, editor, told } = await openForm();
  for (const refuse of ["اعتبار استودیو تمام شده است", "Quota exceeded"]) {
    app.service.next("/v0/assets/studio/runs", { refuse });
    await act(() => editor.current.run({ inputAssetId: "picture-cookware", preset: white }));
  }
  expect(told).toEqual([
    { inputAssetId: "picture-cookware", message: "اعتبار استودیو تمام شده است" },
    { inputAssetId: "picture-cookware", message: "خطا در شروع پردازش تصویر" },
  ]);
});

test("a text that is too long for a notice is not shown", () => {
  const [fits, tooLong] = [200, 201].map((length) => "آ".repeat(length));
  expect(toPersianRunError(` ${fits} `)).toBe(fits);
  expect(toPersianRunError(tooLong)).toBe("پردازش ناموفق بود. دوباره تلاش کنید.");
});
