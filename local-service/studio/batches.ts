/*
 * Starts studio runs for up to twenty products in one request and reports their progress. A batch
 * stores only the ids of its runs and products; `showBatch` looks both up on each read, so the
 * progress always follows the current runs. Creating and reading a batch return this same view.
 */
import type { StudioRunInput } from "@/domain/studio/run";
import { withImages } from "../catalog/products";
import { catalogOf } from "../catalog/records";
import { type Ctx, can, type Feature } from "../context";
import { assetOf } from "../files";
import { type Body, bodyOf, invalid, notFound, ok } from "../reply";
import { type Batch, studioOf } from "./records";
import { showRun } from "./run-view";
import { onceForKey, startRun } from "./runs";

interface Item {
  inputAssetId: string;
  productId: number;
}

function showBatch(c: Ctx, { id, attachToProducts, items }: Batch) {
  const { runs } = studioOf(c.var);
  // An item whose run no longer exists drops out, and `total` counts only the items that remain.
  const shown = items.flatMap(({ runId, productId }) => {
    const run = runs.find((one) => one.id === runId);
    if (!run) return [];
    const { status, inputAsset, latestOutputAsset } = showRun(c, run);
    // The product may be gone as well; the item then stays, with a null name.
    const product = catalogOf(c.var).products.find((one) => one.id === productId);
    return {
      runId,
      status,
      productName: product?.name ?? null,
      inputUrl: inputAsset.url,
      outputUrl: latestOutputAsset?.url ?? null,
      outputThumbnailUrl: latestOutputAsset?.url ?? null,
    };
  });
  const count = (...wanted: string[]) => shown.filter(({ status }) => wanted.includes(status)).length;
  // Cancelled runs count as failed, because a batch is finished once done and failed add up to the
  // total. With 5 items, 3 done and 1 failed is still unfinished.
  const [done, failed] = [count("COMPLETED"), count("FAILED", "CANCELED")];
  return {
    id,
    total: shown.length,
    done,
    failed,
    finished: done + failed === shown.length,
    attachToProducts,
    items: shown,
  };
}

/**
 * Starts a run for each product. Each run ends a little later than the one before. With `attachToProducts`, each
 * finished picture is added to its product.
 */
function startBatch(c: Ctx, body: Body, items: Item[]): Batch {
  const studio = studioOf(c.var);
  const { operationType, removeBgMode, referenceAssetId } = body as unknown as StudioRunInput;
  const batch: Batch = {
    id: studio.batches.length + 1,
    attachToProducts: body.attachToProducts === true,
    items: items.map(({ inputAssetId, productId }, index) => {
      const input = { operationType, inputAssetId, removeBgMode, referenceAssetId, aspectRatio: "1:1" };
      const run = startRun(c.var, input, c.var.person.id);
      const [picture] = run.attempts;
      // Adds 0, 1500, 3000 ms and so on, by position. This has to happen before the timer below is
      // set, since its delay is computed from `endsAt`.
      picture.endsAt += index * 1500;
      const attach = () => {
        // The product is looked up when the timer fires, so one removed in the meantime is
        // skipped.
        const product = catalogOf(c.var).products.find((one) => one.id === productId);
        if (product) product.images = withImages(product, [picture.outputId]);
      };
      // The outcome is already known at the start, so a run that will not complete gets no timer.
      if (body.attachToProducts === true && picture.outcome === "COMPLETED") {
        // `unref` lets the process exit while pictures are still waiting to be attached.
        setTimeout(attach, picture.endsAt - Date.now()).unref();
      }
      return { runId: run.id, productId };
    }),
  };
  studio.batches.push(batch);
  return batch;
}

export const batches: Feature = (app) => {
  app.post("/v0/assets/studio/batches", can("studio.create"), async (c) => {
    const body = await bodyOf(c);
    // A body without a list counts as an empty one and is refused below.
    const items = Array.isArray(body.items) ? (body.items as Item[]) : [];
    if (items.length === 0 || items.length > 20) return invalid(c, "بین یک تا بیست محصول انتخاب کنید");
    // Items whose picture cannot be found are left out here and reported in `failures`; the rest
    // still start.
    const usable = items.filter(({ inputAssetId }) => assetOf(c, inputAssetId));
    // Only the id passes through `onceForKey`; the batch itself is then found among the stored
    // ones.
    const id = onceForKey(c, body.idempotencyKey, () => startBatch(c, body, usable).id);
    const batch = studioOf(c.var).batches.find((one) => one.id === id);
    if (!batch) return notFound(c, "این ساخت گروهی");
    // Gives one message for each item left out: 5 items with 3 usable give 2. The messages are
    // identical, so it does not matter which items the slice picks.
    const failures = items.slice(usable.length).map(() => ({ message: "عکس محصول پیدا نشد." }));
    return c.json({ success: true, payload: showBatch(c, batch), failures }, 201);
  });

  app.get("/v0/assets/studio/batches/:id", can("studio.view"), (c) => {
    const batch = studioOf(c.var).batches.find((one) => one.id === Number(c.req.param("id")));
    return batch ? ok(c, showBatch(c, batch)) : notFound(c, "این ساخت گروهی");
  });
};
