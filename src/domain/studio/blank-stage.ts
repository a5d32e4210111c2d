/** The tag of the sample that stands for a plain white background with a shadow. */
export const BLANK_STAGE_SAMPLE_TAG = "parmel-blank-stage";

export const isBlankStageSample = (card: { tags: readonly string[] } | null | undefined): boolean =>
  card?.tags.includes(BLANK_STAGE_SAMPLE_TAG) ?? false;
