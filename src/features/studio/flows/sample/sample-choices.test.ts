/*
 * Checks the rules of the sample flow without rendering anything: how a ratio is picked for a
 * sample, when a step blocks, and what a run is sent. The central check is a round trip, in which
 * a state is built into run input, reshaped as a stored run and restored to the same choices. Two
 * base states, one per mode, are spread and overridden by the rows, so a change to them reaches
 * most of the tests.
 */
import { BLANK_STAGE_SAMPLE_TAG } from "@/domain/studio/blank-stage";
import type { StudioExampleCard } from "@/domain/studio/operations";
import { ratioValue, sampleAspectRatio } from "./aspect-ratio";
import { restoreSampleChoices } from "./restore-sample-choices";
import {
  BLANK_SAMPLE_ID,
  buildSampleRunInput,
  CUSTOM_SAMPLE_ID,
  getSampleStepBlocker,
  type SampleFlowState,
} from "./sample-choices";

// The 12:5 row has a ratio outside the options, so its size decides: 2400 by 1000 is 2.4, and on a
// log scale 3:1 (0.22 away) beats 16:9 (0.30 away).
test.each([
  [null, "3:1"],
  [{ aspectRatio: "16:9", width: 1, height: 1 }, "16:9"],
  [{ aspectRatio: "12:5", width: 2400, height: 1000 }, "3:1"],
  [{ aspectRatio: null, width: 1000, height: 500 }, "16:9"],
  [{ aspectRatio: null, width: 800, height: 1000 }, "4:5"],
  [{ aspectRatio: null, width: 0, height: 0 }, "3:1"],
])("the shape of a sample %p is %p", (card, ratio) => {
  expect(sampleAspectRatio(card)).toBe(ratio);
});

// "0:9" is here because a zero side must give 1, not 0, whose logarithm would be minus infinity.
test("a text that is no ratio counts as square", () => {
  expect(["0:9", "16", "a:b", ""].map(ratioValue)).toEqual([1, 1, 1, 1]);
});

const card = (id: string, tags: string[] = []): StudioExampleCard => ({
  id,
  name: id,
  previewUrl: null,
  width: 1,
  height: 1,
  aspectRatio: null,
  tags,
  source: "SYSTEM",
  prompt: null,
});

/**
 * The staging ratio of 3:1 is set on purpose to a value the run must not carry, as a staging is
 * sent with the product image ratio.
 */
const staging: SampleFlowState = {
  mode: "PRODUCT_STAGING",
  products: [{ id: "photo" }],
  sampleId: "shelf",
  examples: [card("white", [BLANK_STAGE_SAMPLE_TAG]), card("shelf")],
  prompt: "با گل",
  color: "#fef3c7",
  aspectRatio: "3:1",
  operation: {
    operationType: "PRODUCT_STAGING",
    enabled: true,
    availability: "AVAILABLE",
    estimatedSeconds: null,
    exampleCards: [],
  },
};
const banner: SampleFlowState = { ...staging, mode: "BANNER_SLIDER" };

// Rows with two problems fix the order of the messages: a missing photo is reported before a
// missing sample. The last row shows that the PRODUCT step ignores the sample.
test.each<[string, SampleFlowState, string | null]>([
  ["SAMPLE", staging, null],
  ["SAMPLE", { ...staging, sampleId: "gone" }, "یک نمونه انتخاب کنید."],
  ["SAMPLE", { ...staging, sampleId: CUSTOM_SAMPLE_ID, prompt: "" }, null],
  ["SAMPLE", { ...banner, sampleId: CUSTOM_SAMPLE_ID, prompt: " " }, "طرح دلخواه بنر را توضیح دهید."],
  ["SAMPLE", { ...banner, operation: undefined }, "بنر و اسلایدر فعلاً در دسترس نیست."],
  ["SAMPLE", { ...staging, sampleId: "gone", products: [] }, "یک عکس از محصول انتخاب کنید."],
  ["PRODUCT", { ...staging, sampleId: "gone" }, null],
])("on step %s", (step, state, sentence) => {
  expect(getSampleStepBlocker(step, state)).toBe(sentence);
});

test("a white stage takes neither colour nor the app's own sample as a reference", () => {
  // `toEqual` skips keys that are undefined, so this proves that prompt and reference have no
  // value, although the state holds both a text and a colour.
  expect(buildSampleRunInput({ ...staging, sampleId: BLANK_SAMPLE_ID })).toEqual({
    operationType: "PRODUCT_STAGING",
    inputAssetId: "photo",
    aspectRatio: "1:1",
  });
  // The prompt is compared as a whole string, so a colour sentence added to it would fail here.
  expect(buildSampleRunInput({ ...staging, sampleId: "white" })).toMatchObject({
    prompt: "با گل",
    referenceAssetId: "white",
  });
});

// A white stage must start with an empty prompt and no colour, since neither is sent and so
// neither could come back. The row with colour alone must return as a custom staging, not as a
// white stage.
test.each<[string, SampleFlowState]>([
  ["a staging after a sample", staging],
  ["a staging without a sample", { ...staging, sampleId: CUSTOM_SAMPLE_ID }],
  ["a staging by colour alone", { ...staging, sampleId: CUSTOM_SAMPLE_ID, prompt: "" }],
  ["a white stage", { ...staging, sampleId: BLANK_SAMPLE_ID, prompt: "", color: "NONE" }],
  ["a banner after a sample", { ...banner, color: "NONE" }],
  ["a described banner", { ...banner, sampleId: CUSTOM_SAMPLE_ID, color: "NONE" }],
])("a run brings back the choices of %s", (_, state) => {
  const input = buildSampleRunInput(state);
  const run = {
    prompt: input?.prompt ?? null,
    referenceAsset: input?.referenceAssetId ? { id: input.referenceAssetId, url: "" } : null,
    aspectRatio: input?.aspectRatio ?? null,
  };
  // A staging restores null because its ratio was never the user's choice.
  expect(restoreSampleChoices(run, state.mode)).toEqual({
    sampleId: state.sampleId,
    prompt: state.prompt,
    color: state.color,
    aspectRatio: state.mode === "BANNER_SLIDER" ? state.aspectRatio : null,
  });
});

test("what the server has written around the user's words is taken off", () => {
  // 5:7 is not among the studio's ratios, so the restored ratio is null even for a banner.
  const restore = (prompt: string, hasSample = false) =>
    restoreSampleChoices(
      { prompt, referenceAsset: hasSample ? { id: "x", url: "" } : null, aspectRatio: "5:7" },
      "BANNER_SLIDER",
    );
  expect(restore("Follow the sample with this guidance: آبی روشن.").prompt).toBe("آبی روشن");
  // With a sample but no guidance, the remaining text belongs to the sample, so the user's prompt
  // is empty. The next case has no sample and keeps its text.
  expect(restore("متن نمونه (خروجی با نسبت تصویر 3:1 تولید شود.)", true).prompt).toBe("");
  expect(restore("متن خودم خروجی با نسبت تصویر 3:1 تولید شود.")).toMatchObject({
    prompt: "متن خودم",
    aspectRatio: null,
  });
});
