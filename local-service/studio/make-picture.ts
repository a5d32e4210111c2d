import { randomUUID } from "node:crypto";
import type { StudioRunInput, StudioSocialContent } from "@/domain/studio/run";
import { filesOf } from "../files";
import type { Place } from "../shop";
import { LIBRARY_SCENES } from "./library-samples";
import { drawScene, type Scene } from "./scenes";

const PLAIN: Scene = { ratio: "1:1", ground: ["#f4f4f2", "#dcdcd8"], accent: "#fff", prop: "arch" };

/** Returns the name of a sample drawing, or a stored picture as a data URL; undefined if there is no such asset. */
function subjectOf(place: Place, assetId: string | null | undefined): string | undefined {
  const [, picture] = /^picture-(.+)$/.exec(assetId ?? "") ?? [];
  const file = filesOf(place).get(assetId ?? "");
  return picture ?? (file && `data:${file.type};base64,${Buffer.from(file.bytes).toString("base64")}`);
}

function sceneOf(place: Place, input: StudioRunInput, version: number): Scene {
  const subject = subjectOf(place, input.inputAssetId ?? input.inputAssetIds?.[0]);
  const ratio = input.aspectRatio ?? (input.socialFormat === "STORY" ? "9:16" : "1:1");
  const sample = LIBRARY_SCENES.get(
    input.promptPresetId ?? input.referenceAssetId ?? input.virtualModel?.modelPresetId ?? "",
  );
  if (input.operationType === "REMOVE_BG") {
    return { ratio, subject, ground: input.removeBgMode === "white" ? ["#fff", "#fff"] : undefined };
  }
  // Later versions, and the second picture of a post, ignore the sample's prop, so that most of them look different.
  const props = ["arch", "sun", "leaves", "shelf"] as const;
  const prop = version > 1 ? props[version % props.length] : (sample?.prop ?? "arch");
  return { ...PLAIN, ...sample, ratio, subject, prop, headline: undefined };
}

/** Draws the picture for a run, stores it with the shop's files and returns its id. */
export function makePicture(
  place: Place,
  input: StudioRunInput,
  version: number,
  content: StudioSocialContent | null,
): string {
  const id = randomUUID();
  const picture = drawScene({ ...sceneOf(place, input, version), headline: content?.headline });
  filesOf(place).set(id, {
    id,
    name: `studio-${id.slice(0, 8)}.svg`,
    type: "image/svg+xml",
    purpose: "studio",
    bytes: new TextEncoder().encode(picture),
    userId: 1,
    createdAt: new Date().toISOString(),
    voice: null,
  });
  return id;
}
