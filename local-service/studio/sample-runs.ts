/*
 * Builds the history that a shop's studio starts with. Each template in `MADE` becomes a run with
 * one attempt that ended in the past, with its picture drawn through `makePicture` like that of a
 * new run. A shop with many products gets the templates several times over, further back each
 * time. Ids are derived from positions, and the sample batch relies on that.
 */
import { randomUUID } from "node:crypto";
import type { StudioRunInput, StudioSocialContent } from "@/domain/studio/run";
import type { Place } from "../shop";
import { makePicture } from "./make-picture";
import type { Batch, Run } from "./records";

const HOUR = 3_600_000;
const DAY = 24 * HOUR;

const content = (headline: string): StudioSocialContent => ({
  headline,
  highlights: ["ارسال یک‌روزه", "ضمانت بازگشت"],
  caption: `${headline}؛ همین امروز از فروشگاه سفارش بدهید.`,
});

interface Made {
  /**
   * How long before now the run was created, in milliseconds.
   */
  age: number;
  input: StudioRunInput;
  text?: StudioSocialContent;
  failed?: true;
}

/**
 * Ordered from newest to oldest, because ids fall along the list. The number and order of entries
 * also decide which run gets id 405, used by the sample batch.
 */
const MADE: Made[] = [
  {
    age: 2 * HOUR,
    input: {
      operationType: "SOCIAL_CONTENT",
      socialFormat: "STORY",
      inputAssetIds: ["picture-tea-coffee"],
      promptPresetId: "story-garden",
    },
    text: content("دم‌نوش عصر"),
  },
  {
    age: 5 * HOUR,
    input: {
      operationType: "PRODUCT_STAGING",
      inputAssetId: "picture-cookware",
      referenceAssetId: "staging-sun",
      aspectRatio: "1:1",
    },
  },
  {
    age: DAY,
    input: {
      operationType: "REMOVE_BG",
      inputAssetId: "picture-textiles",
      removeBgMode: "white",
      aspectRatio: "1:1",
    },
  },
  {
    age: 2 * DAY,
    failed: true,
    input: {
      operationType: "BANNER_SLIDER",
      inputAssetId: "picture-nuts",
      referenceAssetId: "banner-yalda",
      aspectRatio: "3:1",
    },
  },
  {
    age: 3 * DAY,
    input: {
      operationType: "SOCIAL_CONTENT",
      socialFormat: "POST",
      inputAssetIds: ["picture-honey-gifts"],
      promptPresetId: "post-sun",
    },
    text: content("عسل کوهستان"),
  },
  {
    age: 6 * DAY,
    input: {
      operationType: "VIRTUAL_MODEL",
      inputAssetId: "picture-textiles",
      virtualModel: { modelPresetId: "model-sara" },
      aspectRatio: "4:5",
    },
  },
  {
    age: 12 * DAY,
    input: {
      operationType: "PRODUCT_STAGING",
      inputAssetId: "picture-tableware",
      referenceAssetId: "staging-shelf",
      aspectRatio: "1:1",
    },
  },
];

/** The runs that the shop has made so far, newest first. A shop with many products has more than one page of them. */
export function sampleRuns(place: Place): Run[] {
  const { filled } = place.business;
  if (filled === "empty") return [];
  const rounds = filled === "many" ? 8 : 1;
  // Rounds are 14 days apart and the oldest template is 12 days old, so they do not overlap and
  // the joined list stays newest first. Eight rounds of 7 give 56 runs.
  const made = Array.from({ length: rounds }, (_, round) =>
    MADE.map((one) => ({ ...one, age: one.age + round * 14 * DAY })),
  ).flat();
  // The last run gets id 401. With 7 runs the third is 400 + 7 - 2 = 405; with 56, index 51 is
  // 405, the same template in the oldest round.
  return made.map(({ age, input, text, failed }, index) => {
    // Even the youngest run is two hours old and its attempt lasts 20 seconds, so it already shows
    // its outcome. Failed runs get no picture.
    const createdAt = Date.now() - age;
    return {
      id: 400 + made.length - index,
      input: { ...input, ...(text ? { socialContent: text } : {}) },
      createdAt,
      userId: 1,
      attempts: [
        {
          id: randomUUID(),
          version: 1,
          modelSlot: 1,
          prompt: null,
          content: text ?? null,
          startedAt: createdAt,
          endsAt: createdAt + 20_000,
          outcome: failed ? "FAILED" : "COMPLETED",
          outputId: failed ? "" : makePicture(place, input, 1, text ?? null),
        },
      ],
    };
  });
}

/** One batch. It contains the sample run with a white background. */
export const sampleBatches = ({ business }: Place): Batch[] =>
  business.filled === "empty"
    ? []
    : [{ id: 1, attachToProducts: false, items: [{ runId: 405, productId: 1 }] }];
