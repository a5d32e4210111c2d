/*
 * Serves the studio's ready-made material (operations, slides, presets and sample pictures) along
 * with the prompts that a shop has saved. Catalogue entries come from constant lists and carry
 * only a picture path; the picture route draws the SVG when that path is fetched, finding the
 * scene by the same id. Saved prompts live in the shop's studio record, in one list for stories
 * and one for posts. A saved prompt can point at the output of a run's attempt, and its preview is
 * looked up among the shop's files.
 */
import { randomUUID } from "node:crypto";
import { BLANK_STAGE_SAMPLE_TAG } from "@/domain/studio/blank-stage";
import type { StudioExampleCard, StudioOperation, StudioOperationType } from "@/domain/studio/operations";
import type { StudioProductContext, StudioSocialContent } from "@/domain/studio/run";
import { type Ctx, can, type Feature } from "../context";
import { assetOf } from "../files";
import { bodyOf, invalid, notFound, ok, textOf } from "../reply";
import {
  BANNER_SAMPLES,
  LIBRARY_SCENES,
  POST_SAMPLES,
  SLIDES,
  STAGING_SAMPLES,
  STORY_SAMPLES,
  VIRTUAL_PRESETS,
} from "./library-samples";
import { studioOf } from "./records";
import { drawScene, sizeOf } from "./scenes";

/** The URL of a library picture: only a path, as in the hosted service's replies. */
const previewOf = (id: string) => `/v0/files/studio/${id}.svg`;

/**
 * An empty shop gets no example cards, slides or virtual presets. The social samples are listed
 * regardless of this.
 */
const isEmpty = (c: Ctx) => c.var.business.filled === "empty";

/**
 * Width and height come from the ratio passed in, not from each sample's scene: "3:1" gives 1800
 * by 600. One call therefore suits samples of one shape.
 */
const cards = (samples: typeof STAGING_SAMPLES, aspectRatio: string) =>
  samples.map(({ id, title, tags }) => ({
    id,
    name: title,
    previewUrl: previewOf(id),
    ...sizeOf(aspectRatio),
    aspectRatio,
    tags,
    source: "SYSTEM",
    prompt: null,
  }));

/**
 * The picture route has its own branch for this id, so the two must change together. The size is
 * that of a square, 600 by 600, although `aspectRatio` is null.
 */
const BLANK_STAGE = {
  id: "staging-blank",
  name: "زمینه سفید با سایه",
  previewUrl: previewOf("staging-blank"),
  ...sizeOf("1:1"),
  aspectRatio: null,
  tags: [BLANK_STAGE_SAMPLE_TAG],
  source: "SYSTEM",
  prompt: null,
};

function operationsOf(c: Ctx): StudioOperation[] {
  const operation = (
    operationType: StudioOperationType,
    estimatedSeconds: number,
    exampleCards: StudioExampleCard[] = [],
  ) => ({
    operationType,
    enabled: true,
    availability: "AVAILABLE" as const,
    estimatedSeconds,
    exampleCards: isEmpty(c) ? [] : exampleCards,
  });
  // In the last entry the spread must come first, or its "AVAILABLE" would overwrite
  // "COMING_SOON".
  return [
    operation("REMOVE_BG", 4),
    operation("PRODUCT_STAGING", 5, [BLANK_STAGE, ...cards(STAGING_SAMPLES, "1:1")]),
    operation("BANNER_SLIDER", 5, cards(BANNER_SAMPLES, "3:1")),
    operation("SOCIAL_CONTENT", 6),
    operation("VIRTUAL_MODEL", 6),
    { ...operation("GHOST_MANNEQUIN", 6), availability: "COMING_SOON" },
  ];
}

/**
 * Anything but exactly "STORY", a missing value included, counts as a post, so the result is a
 * valid key of `prompts`.
 */
const formatOf = (format: string | undefined) => (format === "STORY" ? "STORY" : "POST");

/**
 * Fills fixed sentences with the first product's name and details. The wish only extends the
 * headline, cut to 40 characters.
 */
function writeContent(products: StudioProductContext[], wish: string): StudioSocialContent {
  const [first] = products;
  const name = first?.name.trim() || "محصول تازهٔ فروشگاه";
  const details = (first?.details ?? "").split("\n").map((line) => line.trim());
  // Blank lines go before the cut, so the lines a, blank, b, c, d give a, b and c. If nothing is
  // left, two general selling points stand in.
  const highlights = details.filter(Boolean).slice(0, 3);
  return {
    headline: wish ? `${name}؛ ${wish.slice(0, 40)}` : name,
    highlights: highlights.length > 0 ? highlights : ["ارسال یک‌روزه", "ضمانت بازگشت"],
    caption: `${name} در فروشگاه ماست. برای سفارش پیام بدهید.`,
  };
}

export const library: Feature = (app) => {
  app.get("/v0/files/studio/:name", (c) => {
    const id = c.req.param("name").replace(/\.svg$/, "");
    const scene =
      id === "staging-blank"
        ? ({ ratio: "1:1", ground: ["#fff", "#f1f1f1"], subject: "tableware" } as const)
        : LIBRARY_SCENES.get(id);
    if (!scene) return c.notFound();
    // The copy of `ground` turns a read-only pair into the mutable one that `Scene` asks for.
    return c.body(drawScene({ ...scene, ground: scene.ground && [...scene.ground] }), 200, {
      "content-type": "image/svg+xml",
    });
  });

  app.get("/v0/assets/studio/operations", can("studio.view"), (c) => ok(c, operationsOf(c)));

  app.get("/v0/assets/studio/home-slides", can("studio.view"), (c) =>
    ok(
      c,
      isEmpty(c)
        ? []
        : SLIDES.map(({ id, title, action, scene }) => ({
            id,
            title,
            action,
            imageUrl: scene && previewOf(id),
          })),
    ),
  );

  app.get("/v0/assets/studio/virtual-presets", can("studio.view"), (c) =>
    ok(
      c,
      isEmpty(c)
        ? []
        : VIRTUAL_PRESETS.map(({ id, name, kind, tags }) => ({
            id,
            name,
            kind,
            tags,
            previewUrl: previewOf(id),
          })),
    ),
  );

  app.get("/v0/assets/studio/social-presets", can("studio.view"), (c) => {
    const format = formatOf(c.req.query("format"));
    // Both the samples and the shop's own prompts follow the one requested format.
    const samples = format === "STORY" ? STORY_SAMPLES : POST_SAMPLES;
    return ok(c, {
      samples: samples.map(({ id, title, tags }) => ({
        id,
        title,
        tags,
        previewUrl: previewOf(id),
        source: "SYSTEM",
      })),
      myPrompts: studioOf(c.var).prompts[format].map(({ id, title, outputId }) => ({
        id,
        title,
        previewUrl: outputId ? (assetOf(c, outputId)?.url ?? null) : null,
        source: "BUSINESS",
        editable: true,
      })),
    });
  });

  app.post("/v0/assets/studio/social-presets", can("studio.create"), async (c) => {
    const body = await bodyOf(c);
    const title = textOf(body.title);
    if (!title) return invalid(c, "نام پرامپت را بنویسید");
    const { runs, prompts } = studioOf(c.var);
    // The request names an attempt, not a run, so the runs are searched for the one that contains
    // it. The run is needed as well, because its format decides the list.
    const run = runs.find(({ attempts }) => attempts.some(({ id }) => id === body.iterationId));
    const attempt = run?.attempts.find(({ id }) => id === body.iterationId);
    const prompt = {
      id: `prompt-${randomUUID()}`,
      title,
      designPrompt: textOf(body.designPrompt),
      outputId: body.usePlaceholderPreview ? null : (attempt?.outputId ?? null),
    };
    // Without a matching run or a format on it, the prompt goes to the story list. Adding at the
    // front keeps the newest first.
    prompts[formatOf(run?.input.socialFormat ?? "STORY")].unshift(prompt);
    const { id, outputId } = prompt;
    const previewUrl = outputId ? (assetOf(c, outputId)?.url ?? null) : null;
    return ok(c, { id, title, previewUrl, source: "BUSINESS", editable: true }, undefined, 201);
  });

  app.on(["PATCH", "DELETE"], "/v0/assets/studio/social-presets/:id", can("studio.create"), async (c) => {
    const { prompts } = studioOf(c.var);
    // The id does not tell the format, so both lists are tried. The list itself is kept because a
    // deletion has to splice it in place.
    const list = [prompts.STORY, prompts.POST].find((some) =>
      some.some(({ id }) => id === c.req.param("id")),
    );
    const prompt = list?.find(({ id }) => id === c.req.param("id"));
    if (!list || !prompt) return notFound(c, "این پرامپت");
    if (c.req.method === "DELETE") list.splice(list.indexOf(prompt), 1);
    else prompt.title = textOf((await bodyOf(c)).title) || prompt.title;
    return ok(c, {
      id: prompt.id,
      title: prompt.title,
      previewUrl: null,
      source: "BUSINESS",
      editable: true,
    });
  });

  app.post("/v0/assets/studio/content/prepare", can("studio.create"), async (c) => {
    const { products, prompt } = await bodyOf(c);
    // Anything but an array counts as no products, which leads to the general text and the
    // warning.
    const known = Array.isArray(products) ? (products as StudioProductContext[]) : [];
    return ok(c, {
      content: writeContent(known, textOf(prompt)),
      ...(known.some(({ name }) => name.trim())
        ? {}
        : { warning: "نام محصول را ننوشته‌اید؛ متن کلی نوشته شد." }),
    });
  });
};
