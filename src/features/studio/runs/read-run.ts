import {
  amount,
  list,
  listOrNone,
  nullable,
  type Read,
  record,
  recordOrNone,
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

export const readContent = record<StudioSocialContent>({
  headline: text,
  highlights: list(text),
  caption: text,
});

/** Missing text becomes empty instead of an error: the user can write it again. */
const textIfAny = spare((value) => text(value ?? ""));
const readContentIfAny = nullable(
  record<StudioSocialContent>({ headline: textIfAny, highlights: listOrNone(text), caption: textIfAny }),
);

const readGeneration = record<StudioGeneration>({
  candidates: listOrNone(record<StudioCandidate>({ socialContent: readContentIfAny })),
  socialContent: readContentIfAny,
});

export const readRun: Read<StudioRun> = record<StudioRun>({
  id: amount,
  inputAsset: recordOrNone<StudioAsset>(),
  contextAssets: listOrNone(record<StudioRun["contextAssets"][number]>({ asset: recordOrNone() })),
  generations: listOrNone(readGeneration),
  iterations: listOrNone(record()),
  socialContent: readContentIfAny,
  products: listOrNone(record()),
});

export const readRunPage = record<StudioRunPage>({ items: list(readRun) });
