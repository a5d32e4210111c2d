/*
 * Checks the order in which a default ratio is found: a sample that is followed, then the photo,
 * then 1:1. Each row calls `propose` while the table is built, so the test body only compares
 * strings.
 */
import type { StudioExampleCard, StudioOperationType } from "@/domain/studio/operations";
import { defaultEditorAspectRatio, type ImageSize } from "./editor-ratio";

/**
 * Passes the same card as both samples, so the mode and the background option alone decide whether
 * it is followed.
 */
const propose = (
  mode: StudioOperationType,
  input: ImageSize,
  card?: ImageSize,
  productBackgroundMode: "prompt" | "example" = "prompt",
) =>
  defaultEditorAspectRatio({
    mode,
    options: { productBackgroundMode },
    productExample: card as StudioExampleCard,
    bannerExample: card as StudioExampleCard,
    input,
  });

/**
 * A 2:3 photo, which decides wherever the sample is skipped.
 */
const HIGH = { width: 1000, height: 1500 };
/**
 * Neither the stated 16:9 nor the ratio of 1920 to 1080 is offered, so this sample yields nothing.
 */
const WIDE = { aspectRatio: "16:9", width: 1920, height: 1080 };

test.each([
  ["the banner's sample", propose("BANNER_SLIDER", HIGH, { aspectRatio: "3:1" }), "3:1"],
  ["a sample of a shape that is not offered", propose("BANNER_SLIDER", HIGH, WIDE), "2:3"],
  ["a sample that is not followed", propose("PRODUCT_STAGING", HIGH, { aspectRatio: "3:1" }), "2:3"],
  ["a sample that is", propose("PRODUCT_STAGING", HIGH, { aspectRatio: "3:2" }, "example"), "3:2"],
  ["nothing known", propose("REMOVE_BG", {}), "1:1"],
])("the proposed shape: %s", (_, ratio, expected) => expect(ratio).toBe(expected));
