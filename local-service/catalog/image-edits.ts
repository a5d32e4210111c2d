/*
 * Imitates a photo editing job that is started by one request and polled by another. Starting a
 * run settles its output at once and stores the time at which it may be shown; the polling route
 * compares that time with the clock, so no timer or background work is involved.
 */
import { randomUUID } from "node:crypto";
import { can, type Feature } from "../context";
import { assetOf, filesOf, pictureAssetId } from "../files";
import { bodyOf, notFound, ok, textOf } from "../reply";
import { records } from "../shop";

const WORK_MS = 3000;

interface ImageEdit {
  id: string;
  outputAssetId: string;
  readyAt: number;
}

const editsOf = records("image-edits", () => new Map<string, ImageEdit>());

/** Edits of single photos. The picture comes back as it was, under an id of its own, after a moment. */
export const imageEdits: Feature = (app) => {
  app.post("/v0/assets/studio/runs", can("studio.create"), async (c) => {
    const assetId = textOf((await bodyOf(c)).inputAssetId);
    if (!assetOf(c, assetId)) return notFound(c, "تصویر");
    const id = randomUUID();
    const files = filesOf(c.var);
    const file = files.get(assetId);
    // An asset can be known to assetOf without an entry in the file map; its output is then the
    // built-in receipt picture.
    const outputAssetId = file ? randomUUID() : pictureAssetId("receipt");
    // The copy gets its own id, and the original entry stays as it was.
    if (file) files.set(outputAssetId, { ...file, id: outputAssetId });
    editsOf(c.var).set(id, { id, outputAssetId, readyAt: Date.now() + WORK_MS });
    return ok(c, { id, status: "QUEUED" }, undefined, 201);
  });

  app.get("/v0/assets/studio/runs/:id", can("studio.view"), (c) => {
    const edit = editsOf(c.var).get(c.req.param("id"));
    if (!edit) return notFound(c, "این کار");
    // A run started at second 10 reports RUNNING until second 13 and COMPLETED from then on.
    const isReady = Date.now() >= edit.readyAt;
    return ok(c, {
      id: edit.id,
      status: isReady ? "COMPLETED" : "RUNNING",
      errorMessage: null,
      latestOutputAsset: isReady ? assetOf(c, edit.outputAssetId) : null,
    });
  });
};
