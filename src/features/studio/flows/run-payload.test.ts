/*
 * Checks the request fields built from a user's choices, and the messages that explain why a run
 * cannot start. The payload cases run through one table, while the blockers are tested with states
 * that differ from a valid one in a single point.
 */
import {
  DEFAULT_STUDIO_OPTIONS,
  type StudioExampleCard,
  type StudioOperation,
} from "@/domain/studio/operations";
import { operationBlocker, photosBlocker, productPhotosBlocker } from "./blockers";
import { buildStudioRunPayload, canGenerateStudio } from "./run-payload";

/**
 * `fields` is spread last, so a case names only what matters to it. The default source is
 * "SYSTEM", which may be sent as a reference, unlike "SEEDED".
 */
const sample = (fields: Partial<StudioExampleCard>): StudioExampleCard => ({
  id: "sample",
  name: "",
  previewUrl: null,
  width: 1,
  height: 1,
  aspectRatio: null,
  tags: [],
  source: "SYSTEM",
  prompt: null,
  ...fields,
});

const options = DEFAULT_STUDIO_OPTIONS;
const ratio = { aspectRatio: "1:1" };

// Each row holds a name, the choices and the expected fields besides the aspect ratio. Staging
// ignores the sample's own prompt and sends its id, whereas a banner puts the sample's prompt
// before the user's words. A built-in sample adds no `referenceAssetId` in either mode.
test.each([
  ["staging without a word", { mode: "PRODUCT_STAGING", options }, {}],
  [
    "staging with words, a colour and a sample",
    {
      mode: "PRODUCT_STAGING",
      options: {
        ...options,
        productBackgroundMode: "example",
        productBackgroundPrompt: " روی سنگ ",
        productBackgroundColor: "#111827",
      },
      productExample: sample({ prompt: "never sent" }),
    },
    { prompt: "روی سنگ Dominant background color: #111827.", referenceAssetId: "sample" },
  ],
  [
    "staging after a built-in sample",
    {
      mode: "PRODUCT_STAGING",
      options: { ...options, productBackgroundMode: "example" },
      productExample: sample({ source: "SEEDED" }),
    },
    {},
  ],
  [
    "a banner without sample and words",
    { mode: "BANNER_SLIDER", options },
    { prompt: "یک بنر یا پست فروشگاهی تمیز با تمرکز روی محصول بساز." },
  ],
  [
    "a banner after a built-in sample, with words",
    {
      mode: "BANNER_SLIDER",
      options: { ...options, bannerPrompt: "قرمز" },
      bannerExample: sample({ source: "SEEDED", prompt: "Summer" }),
    },
    { prompt: "Summer راهنمای تکمیلی: قرمز" },
  ],
  [
    "a virtual model without a pose",
    { mode: "VIRTUAL_MODEL", options, virtualModel: { id: "sara" }, virtualBackground: { id: "garden" } },
    { virtualModel: { modelPresetId: "sara", backgroundPresetId: "garden" } },
  ],
] as const)("%s", (_, choices, fields) => {
  // Compare the JSON, because the idempotency key depends on it. With an extra empty field, a retry with the same
  // choices would count as a new request.
  expect(JSON.parse(JSON.stringify(buildStudioRunPayload({ ...ratio, ...choices })))).toEqual({
    ...fields,
    ...ratio,
  });
});

const operation: StudioOperation = {
  operationType: "BANNER_SLIDER",
  enabled: true,
  availability: "AVAILABLE",
  estimatedSeconds: null,
  exampleCards: [],
};

test("what cannot be built says why", () => {
  // Passes every check, as the next assertion proves, so each refusal below comes from the one
  // field that was changed.
  const ready = {
    ...options,
    hasInputAsset: true,
    operation,
    mode: "BANNER_SLIDER" as const,
    bannerPrompt: "ب",
  };
  expect(canGenerateStudio(ready)).toEqual({ ok: true });
  // The order here must match the expected list. The blank banner prompt shows that spaces do not
  // count as words.
  const reasons = [
    { ...ready, hasInputAsset: false },
    { ...ready, operation: { ...operation, availability: "COMING_SOON" as const } },
    { ...ready, bannerPrompt: " " },
    { ...ready, mode: "VIRTUAL_MODEL" as const },
  ].map((state) => canGenerateStudio(state));
  expect(reasons).toEqual([
    { ok: false, reason: "ابتدا یک تصویر انتخاب کنید." },
    { ok: false, reason: "این حالت فعلاً در دسترس نیست." },
    { ok: false, reason: "یک نمونه انتخاب کنید یا پرامپت خودتان را بنویسید." },
    { ok: false, reason: "یک مدل برای خروجی مجازی انتخاب کنید." },
  ]);
  // Unlike `canGenerateStudio`, this message names the operation, using the label passed in.
  expect(operationBlocker({ ...operation, enabled: false }, "ساخت بنر")).toBe("ساخت بنر فعلاً در دسترس نیست.");
});

test("a failed photo is told before one that is still on its way", () => {
  // A photo without a `status` counts as ready.
  const [ready, uploading, failed] = [{}, { status: "uploading" }, { status: "error" }] as const;
  expect(productPhotosBlocker([])).toBe("یک عکس از محصول انتخاب کنید.");
  // All three kinds are present and the failure wins, although the uploading photo comes earlier
  // in the list.
  expect(productPhotosBlocker([ready, uploading, failed])).toMatch("ناموفق بود");
  expect(productPhotosBlocker([ready, uploading])).toMatch("صبر کنید");
  // An empty list blocks only product photos; for other photos it gives null, so they are optional
  // here.
  expect(photosBlocker([], "عکس مدل")).toBeNull();
});
