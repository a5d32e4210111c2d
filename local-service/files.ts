import { randomUUID } from "node:crypto";
import type { VoiceRecord } from "@/domain/assistant/asset";
import { hearVoice } from "./assistant/voice";
import type { Product, Variant } from "./catalog/records";
import type { Ctx, Feature } from "./context";
import { invalid, ok } from "./reply";
import { drawing, pictureOf } from "./sample/pictures";
import { type Place, records } from "./shop";

interface StoredFile {
  id: string;
  name: string;
  type: string;
  purpose: string;
  bytes: Uint8Array<ArrayBuffer>;
  userId: number;
  createdAt: string;
  voice: VoiceRecord | null;
}

/** The context of an HTTP request, or the same fields for a WebSocket client. File URLs get the host of `req.url`. */
interface Asked {
  var: Place;
  req: { url: string };
}

/** A shop's files: those that it uploaded and those that the service wrote for it. */
export const filesOf = records("files", () => new Map<string, StoredFile>());

/** Files are served without a session, as on a public file server, so stored files have ids that cannot be guessed. */
const urlOf = (c: Asked, path: string) => new URL(`/v0/files/${path}`, c.req.url).href;

export const pictureUrl = (c: Asked, name: string) => urlOf(c, `pictures/${name}.svg`);

/** The URL of the product's drawing, in the variant's colour if it has one. Null if the product has no drawing. */
export function variantPictureUrl(c: Asked, { picture }: Pick<Product, "picture">, variant: Variant) {
  const name = pictureOf(picture, variant);
  return name && pictureUrl(c, name);
}

/** The asset id of a sample drawing, which can be used like an uploaded picture. */
export const pictureAssetId = (name: string) => `picture-${name}`;

export function assetOf(c: Asked, id: string) {
  const file = filesOf(c.var).get(id);
  const [, picture] = /^picture-(.+)$/.exec(id) ?? [];
  if (picture) return { id, url: pictureUrl(c, picture), thumbnails: [], thumbnailUrls: [], tags: [] };
  if (!file) return null;
  const address = urlOf(c, id);
  return {
    id,
    name: file.name,
    filename: file.name,
    objectAddress: address,
    url: address,
    size: file.bytes.length,
    type: { image: "photo", audio: "audio", video: "video" }[file.type.split("/")[0]] ?? "document",
    thumbnails: [],
    thumbnailUrls: [],
    width: null,
    height: null,
    userId: file.userId,
    createdAt: file.createdAt,
    tags: [],
    voice: file.voice,
  };
}

/** Stores a text file that the service itself has written, and returns its id. */
export function storeText({ var: place }: Ctx, name: string, text: string): string {
  const id = randomUUID();
  filesOf(place).set(id, {
    id,
    name,
    type: "text/plain; charset=utf-8",
    purpose: "other",
    bytes: new TextEncoder().encode(text),
    userId: place.person.id,
    createdAt: new Date().toISOString(),
    voice: null,
  });
  return id;
}

export const files: Feature = (app, shop) => {
  app.get("/v0/files/pictures/:name", (c) => {
    const picture = drawing(c.req.param("name").replace(/\.svg$/, ""));
    return picture ? c.body(picture, 200, { "content-type": "image/svg+xml" }) : c.notFound();
  });

  app.get("/v0/files/:id", (c) => {
    for (const business of shop.businesses) {
      const place: Place = { shop, business };
      const file = filesOf(place).get(c.req.param("id"));
      if (file) return c.body(file.bytes, 200, { "content-type": file.type });
    }
    return c.notFound();
  });

  app.post("/v0/assets/upload", async (c) => {
    const form = await c.req.parseBody();
    if (!(form.file instanceof File)) return invalid(c, "فایلی فرستاده نشد");
    const id = randomUUID();
    const voice = form.file.type.startsWith("audio/") ? hearVoice(id, c.var.person.id, form) : null;
    filesOf(c.var).set(id, {
      id,
      name: form.file.name,
      type: form.file.type || "application/octet-stream",
      purpose: typeof form.purpose === "string" ? form.purpose : "other",
      bytes: new Uint8Array(await form.file.arrayBuffer()),
      userId: c.var.person.id,
      createdAt: new Date().toISOString(),
      voice,
    });
    return ok(c, { assetId: id, asset: assetOf(c, id), voice }, "فایل فرستاده شد");
  });
};
