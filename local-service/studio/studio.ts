/*
 * Adds the studio's routes: first those of the four imported groups, then two of its own. An
 * upload is checked, read into memory and stored under a random id, and the reply carries that id
 * with the asset. Transcription checks that a non-empty file came and answers with a fixed
 * sentence, whatever was recorded.
 */
import { randomUUID } from "node:crypto";
import { can, type Feature } from "../context";
import { assetOf, filesOf } from "../files";
import { invalid, ok } from "../reply";
import { batches } from "./batches";
import { brandKit } from "./brand-kit";
import { library } from "./library";
import { runs } from "./runs";

/** The studio makes pictures of products. Here they are simple drawings, ready after a few seconds. */
export const studio: Feature = (app, shop) => {
  for (const addRoutes of [library, runs, batches, brandKit]) addRoutes(app, shop);

  app.post("/v0/assets/studio/upload", can("studio.create"), async (c) => {
    const { file } = await c.req.parseBody();
    if (!(file instanceof File) || file.size === 0) return invalid(c, "فایلی فرستاده نشد");
    if (!file.type.startsWith("image/")) return invalid(c, "این فایل تصویر نیست");
    const id = randomUUID();
    // `assetOf` gets just the id, so the entry must be in the store before the reply is built.
    filesOf(c.var).set(id, {
      id,
      name: file.name,
      type: file.type,
      purpose: "studio",
      bytes: new Uint8Array(await file.arrayBuffer()),
      userId: c.var.person.id,
      createdAt: new Date().toISOString(),
      voice: null,
    });
    return ok(c, { assetId: id, asset: assetOf(c, id) }, undefined, 201);
  });

  app.post("/v0/assets/transcribe", async (c) => {
    const { file } = await c.req.parseBody();
    if (!(file instanceof File) || file.size === 0) return invalid(c, "صدایی فرستاده نشد");
    return ok(c, { transcribedText: "روی میز چوبی با نور گرم عصر" });
  });
};
