import { amount, list, listOrNone, nullable, type Read, record, rows, text } from "@/core/http/shape";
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
const readContentIfAny = nullable(readContent);

const readGeneration = record<StudioGeneration>({
  candidates: list(record<StudioCandidate>({ socialContent: readContentIfAny })),
  socialContent: readContentIfAny,
});

export const readRun: Read<StudioRun> = record<StudioRun>({
  id: amount,
  inputAsset: record<StudioAsset>(),
  contextAssets: rows(),
  generations: list(readGeneration),
  iterations: rows(),
  socialContent: readContentIfAny,
  products: listOrNone(record()),
});

export const readRunPage = record<StudioRunPage>({ items: list(readRun) });
