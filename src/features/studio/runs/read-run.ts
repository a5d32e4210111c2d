/*
 * Builds the readers that `fetchStudio` applies to replies about runs. They nest from small to
 * large: content readers go into the generation reader, that into `readRun`, and that into
 * `readRunPage`, so a change to a small reader affects single runs and lists alike.
 */
import {
  amount,
  list,
  listOrEmpty,
  nullable,
  type Read,
  record,
  recordOrEmpty,
  spare,
  text,
} from "@/core/http/shape";
import type {
  StudioAsset,
  StudioCandidate,
  StudioGeneration,
  StudioRun,
  StudioRunPage,
  StudioSocialContent,
} from "@/domain/studio/run";

/**
 * Uses the plain `text` and `list` readers, without the fallbacks that `readContentIfAny` gives to
 * content inside a run.
 */
export const readContent = record<StudioSocialContent>({
  headline: text,
  highlights: list(text),
  caption: text,
});

/** Missing text becomes empty instead of causing an error, because the user can write it again. */
const textIfAny = spare((value) => text(value ?? ""));
const readContentIfAny = nullable(
  record<StudioSocialContent>({ headline: textIfAny, highlights: listOrEmpty(text), caption: textIfAny }),
);

const readGeneration = record<StudioGeneration>({
  candidates: listOrEmpty(record<StudioCandidate>({ socialContent: readContentIfAny })),
  socialContent: readContentIfAny,
});

export const readRun: Read<StudioRun> = record<StudioRun>({
  id: amount,
  inputAsset: recordOrEmpty<StudioAsset>(),
  contextAssets: listOrEmpty(record<StudioRun["contextAssets"][number]>({ asset: recordOrEmpty() })),
  generations: listOrEmpty(readGeneration),
  iterations: listOrEmpty(record()),
  socialContent: readContentIfAny,
  products: listOrEmpty(record()),
});

/**
 * Each item passes through the same reader as a run that is loaded alone.
 */
export const readRunPage = record<StudioRunPage>({ items: list(readRun) });
