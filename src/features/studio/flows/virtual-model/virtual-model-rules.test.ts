/*
 * Checks the run input, the step blockers and the ranking of presets by use. The first two tests
 * start from one complete `input` and override single fields, so each case differs from a passing
 * flow only in what it names. The last one goes through the real usage store and moves a fake
 * clock between records, because the latest use decides ties.
 */
import type { StudioOperation } from "@/domain/studio/operations";
import { sortByStudioPresetUsage, useStudioPresetUsageStore } from "../presets/preset-usage";
import {
  buildVirtualModelRunInput,
  CUSTOM_MODEL_ID,
  getVirtualModelStepBlocker,
  type VirtualModelFlowInput,
} from "./virtual-model-rules";

/**
 * Passes the checks of all steps. The note is a single space, which trims to nothing, so the
 * expected run input has no `prompt`.
 */
const input: VirtualModelFlowInput = {
  products: [{ id: "a" }, { id: "b" }],
  choice: { modelId: "sara", poseId: "front", backgroundId: "garden", note: " " },
  customModel: null,
  models: [{ id: "sara" }],
  poses: [{ id: "front" }],
  backgrounds: [{ id: "garden" }],
  operation: { enabled: true, availability: "AVAILABLE" } as StudioOperation,
};
/**
 * Pose and background ids stay set, which lets the `bare` case show that ids missing from their
 * lists are left out.
 */
const own = { ...input.choice, modelId: CUSTOM_MODEL_ID };

test("the model is one of the library or the user's own, and an empty library asks for nothing", () => {
  expect(buildVirtualModelRunInput(input)).toEqual({
    operationType: "VIRTUAL_MODEL",
    inputAssetId: "a",
    inputAssetIds: ["a", "b"],
    virtualModel: { modelPresetId: "sara", posePresetId: "front", backgroundPresetId: "garden" },
    aspectRatio: "1:1",
  });
  const bare = {
    ...input,
    choice: own,
    customModel: { id: "photo" },
    models: [],
    poses: [],
    backgrounds: [],
  };
  expect(buildVirtualModelRunInput(bare)?.virtualModel).toEqual({ modelAssetId: "photo" });
});

// The third case asks for SCENE but gets the sentence about the model photo, since SCENE checks
// the earlier steps too. The POSE case has no models either, yet only the pose is reported. RESULT
// has no check, so even an empty product list gives null.
test.each<[string, Partial<VirtualModelFlowInput>, string | null]>([
  ["MODEL", { models: [] }, "یک مدل انتخاب کنید."],
  ["MODEL", { choice: own }, "عکس مدل خودتان را انتخاب کنید."],
  [
    "SCENE",
    { choice: own, customModel: { id: "x", status: "uploading" } },
    "صبر کنید تا بارگذاری عکس مدل تمام شود.",
  ],
  ["POSE", { models: [], poses: [{ id: "side" }] }, "یک ژست انتخاب کنید."],
  ["SCENE", { operation: null }, "مدل مجازی فعلاً در دسترس نیست."],
  ["RESULT", { products: [] }, null],
])("step %s with %j", (step, change, sentence) => {
  expect(getVirtualModelStepBlocker(step, { ...input, ...change })).toBe(sentence);
});

test("presets are ranked by use, then by the latest use, each list for itself", () => {
  const list = ["c", "a", "b"].map((id) => ({ id }));
  // Only the action is taken from this snapshot; `usage` is read again after the records.
  const { record } = useStudioPresetUsageStore.getState();
  jest.useFakeTimers({ now: 100 });
  record("poses", ["a", "a"]);
  jest.setSystemTime(200);
  record("poses", ["b", "b"]);
  record("models", ["c"]);
  jest.useRealTimers();
  const { usage } = useStudioPresetUsageStore.getState();
  // Poses a and b were both used twice, so the later time, 200 against 100, puts b first. The use
  // of c counts for models only, so it comes last here.
  expect(sortByStudioPresetUsage(list, usage.poses).map(({ id }) => id)).toEqual(["b", "a", "c"]);
  expect(sortByStudioPresetUsage(list, usage.scenes)).toBe(list);
});
