/*
 * Checks the story rules as pure functions, without rendering the flow. One complete input serves
 * all the tests, and each case overrides only the fields it is about. The tests cover the two
 * requests that are built and the sentence that blocks a step.
 */
import type { StudioOperation } from "@/domain/studio/operations";
import {
  buildStoryPrepareInput,
  buildStoryRunInput,
  CUSTOM_STORY_ID,
  getStoryStepBlocker,
  type StoryFlowInput,
} from "./story-rules";

/**
 * The stray spaces are deliberate: the blank brief must give no `prompt`, the name must be
 * trimmed, and of the three highlights only the first may remain.
 */
const input: StoryFlowInput = {
  products: [{ id: "a" }, { id: "b" }],
  presetId: "arch",
  presets: [{ id: "arch", title: "", previewUrl: "x", source: "SYSTEM" }],
  brief: " ",
  productName: " قابلمه ",
  productDetails: "",
  content: { headline: "تازه رسید", highlights: ["سبک ", "", " "], caption: "" },
  brand: { logo: true, title: true, phone: false, address: false },
  logoAssetId: null,
  operation: { enabled: true, availability: "AVAILABLE" } as StudioOperation,
};
const products = [{ name: "قابلمه", details: "", inputAssetIds: ["a", "b"] }];
/**
 * One more than the five highlights allowed.
 */
const six = ["۱", "۲", "۳", "۴", "۵", "۶"];

test("a story is ordered with its text, its design and what of the shop stands on it", () => {
  expect(buildStoryPrepareInput(input)).toEqual({ products, promptPresetId: "arch", socialFormat: "STORY" });
  expect(buildStoryRunInput(input)).toEqual({
    operationType: "SOCIAL_CONTENT",
    socialFormat: "STORY",
    inputAssetIds: ["a", "b"],
    products,
    socialContent: { headline: "تازه رسید", highlights: ["سبک"], caption: "" },
    usePresetReference: true,
    promptPresetId: "arch",
    useBusinessLogo: true,
    includeBusinessTitle: true,
    includeBusinessPhone: false,
    includeBusinessAddress: false,
  });
});

test("a described design has no reference; a picked logo takes the place of the business's", () => {
  // No preset has the custom id, so there is no preview to refer to and no preset id to send.
  const described = { ...input, presetId: CUSTOM_STORY_ID, brief: "روشن", logoAssetId: "logo" };
  expect(buildStoryRunInput(described)).toMatchObject({
    prompt: "روشن",
    usePresetReference: false,
    logoAssetId: "logo",
    useBusinessLogo: false,
  });
  expect(buildStoryRunInput(described)).not.toHaveProperty("promptPresetId");
  // Switching the logo off wins over a picked logo: neither logo is requested.
  const withoutLogo = buildStoryRunInput({ ...described, brand: { ...input.brand, logo: false } });
  expect(withoutLogo).toMatchObject({ useBusinessLogo: false });
  expect(withoutLogo).not.toHaveProperty("logoAssetId");
});

// Each row gives a step, the changed fields and the expected sentence, or null if nothing blocks.
// The RESULT row passes without a text because only TEXT checks the content.
test.each<[string, Partial<StoryFlowInput>, RegExp | null]>([
  ["TEXT", {}, null],
  ["TEXT", { products: [] }, /یک عکس از محصول/],
  ["SAMPLE", { presetId: CUSTOM_STORY_ID }, /طرح دلخواه استوری/],
  ["TEXT", { presetId: "gone" }, /یک طرح انتخاب/],
  ["TEXT", { content: null }, /هنوز آماده نشده/],
  ["RESULT", { content: null }, null],
  ["TEXT", { content: { headline: "", highlights: six, caption: "" } }, /حداکثر ۵ نکته/],
  ["TEXT", { operation: null }, /ساخت استوری فعلاً/],
])("step %s with %j", (step, change, sentence) => {
  // The spread is shallow, so a row that changes `content` replaces the whole object.
  const blocker = getStoryStepBlocker(step, { ...input, ...change });
  if (sentence) expect(blocker).toMatch(sentence);
  else expect(blocker).toBeNull();
});
