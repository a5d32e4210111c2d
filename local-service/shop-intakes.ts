/*
 * Simulates an assistant that turns shelf photos into products. An intake collects photos until it
 * is finished, then counts as running, and ends as done or failed. Nothing happens in the
 * background: whenever an intake is shown, the elapsed time decides which photos have been read by
 * now, and their products are added to the shop's catalogue at that moment.
 */
import { randomUUID } from "node:crypto";
import { SHOP_START_LIMITS } from "@/domain/storefront/shop-start-limits";
import { assistantOf } from "./assistant/records";
import { newProduct } from "./catalog/new-product";
import { catalogOf, type Product } from "./catalog/records";
import { type Ctx, can, type Feature } from "./context";
import { assetOf, pictureUrl } from "./files";
import { bodyOf, ok, Refusal } from "./reply";
import { type Place, records } from "./shop";

/** How long the assistant looks at one photo. */
const PHOTO_MS = 800;

interface Intake {
  id: string;
  status: "collecting" | "running" | "done" | "failed";
  errorCode?: string;
  photos: { assetId: string; isRead: boolean }[];
  products: Product[];
  /**
   * When collecting ended and reading began, in milliseconds. It is 0 until then.
   */
  finishedAt: number;
}

/** The products that the assistant recognises, two in each photo. */
const FINDS: [name: string, picture: string][] = [
  ["گلدان سفالی لعاب آبی", "tableware"],
  ["بذر ریحان ایرانی", "spices"],
  ["خاک برگ بسته‌ای ۵ کیلویی", "grains"],
  ["آب‌پاش دستی یک‌لیتری", "cleaning"],
  ["شمع‌دان شیشه‌ای", "honey-gifts"],
  ["روبان ساتن پهن", "textiles"],
  ["سبد حصیری دسته‌دار", "food-storage"],
  ["لیوان سرامیکی طرح گل", "tea-coffee"],
];

const intakesOf = records("shop-intakes", (): Intake[] => []);
/**
 * Returns the intake as last stored, without advancing it.
 */
export const latestIntakeOf = (place: Place): Intake | null => intakesOf(place).at(-1) ?? null;

function addFinds(place: Place, intake: Intake) {
  const { products } = catalogOf(place);
  for (let find = 0; find < 2; find += 1) {
    // Continues where the previous photo stopped and starts over after the eighth find, so a fifth
    // photo gives the first two products again.
    const [name, picture] = FINDS[intake.products.length % FINDS.length];
    const product = { ...newProduct(place, {}), name, picture };
    // The catalogue and the intake hold the same object, so a later change to the product, such as
    // a new name, shows in both.
    products.push(product);
    intake.products.push(product);
  }
}

function readOn(place: Place, intake: Intake) {
  if (intake.status !== "running") return;
  // With three photos and 1,700 ms gone, this is 2: two photos are read, four products exist and
  // the third photo is in progress. At 2,400 ms the intake is done.
  const read = Math.floor((Date.now() - intake.finishedAt) / PHOTO_MS);
  if (assistantOf(place).mood === "fails") {
    if (read > 0) Object.assign(intake, { status: "failed", errorCode: "AI_UNAVAILABLE" });
    return;
  }
  for (const photo of intake.photos.slice(0, read)) {
    // The flag keeps repeated requests from adding the products of a photo again.
    if (!photo.isRead) addFinds(place, intake);
    photo.isRead = true;
  }
  // An intake without photos is done at once.
  if (read >= intake.photos.length) intake.status = "done";
}

export function intakeView(c: Ctx, intake: Intake) {
  readOn(c.var, intake);
  // Taken out only after readOn, which may have changed the status and the error code.
  const { id, status, errorCode, photos, products } = intake;
  const next = photos.findIndex((photo) => !photo.isRead);
  return {
    id,
    kind: "photos",
    source: "app",
    status,
    errorCode,
    items: photos.map(({ assetId, isRead }, index) => ({
      id: assetId,
      status: isRead ? "done" : status === "running" && index === next ? "running" : "queued",
      thumbnailUrl: assetOf(c, assetId)?.url,
    })),
    products: products.map((one) => ({
      id: one.id,
      name: one.name,
      imageUrl: one.picture ? pictureUrl(c, one.picture) : undefined,
    })),
    created: products.length,
    skipped: 0,
    message: null,
  };
}

function findIntake(c: Ctx): Intake {
  // Searches only the current shop's intakes, so an id from another shop is answered with 404.
  const intake = intakesOf(c.var).find((one) => one.id === c.req.param("id"));
  if (!intake) throw new Refusal("SHOP_START_INTAKE_NOT_FOUND", "این عکس‌ها پیدا نشد.", 404);
  return intake;
}

function findOpenIntake(c: Ctx): Intake {
  const intake = findIntake(c);
  if (intake.status !== "collecting")
    throw new Refusal("SHOP_START_INTAKE_CLOSED", "این عکس‌ها بسته شده است.", 409);
  return intake;
}

/** Intakes: photos of the shop's shelves, from which the assistant creates products. */
export const shopIntakes: Feature = (app) => {
  // Covers the routes with an id below, which name no right themselves.
  app.use("/v0/shop-start/intakes/*", can("products.create"));

  app.post("/v0/shop-start/intakes", can("products.create"), (c) => {
    const intakes = intakesOf(c.var);
    // An intake that is still collecting is reused, so asking again returns the same one with its
    // photos.
    let open = intakes.find((one) => one.status === "collecting");
    if (!open) {
      open = { id: randomUUID(), status: "collecting", photos: [], products: [], finishedAt: 0 };
      intakes.push(open);
    }
    return ok(c, intakeView(c, open));
  });

  app.get("/v0/shop-start/intakes/:id", (c) => ok(c, intakeView(c, findIntake(c))));

  app.post("/v0/shop-start/intakes/:id/photos", async (c) => {
    const intake = findOpenIntake(c);
    const { assetIds } = await bodyOf(c);
    for (const assetId of Array.isArray(assetIds) ? assetIds.map(String) : []) {
      // Checked before each photo, so those that still fit stay in the intake when the request is
      // refused.
      if (intake.photos.length >= SHOP_START_LIMITS.photosPerIntake)
        throw new Refusal("SHOP_START_INTAKE_FULL", "به سقف عکس‌ها رسیدی.", 400);
      intake.photos.push({ assetId, isRead: false });
    }
    return ok(c, intakeView(c, intake));
  });

  app.post("/v0/shop-start/intakes/:id/finish", (c) => {
    const intake = findIntake(c);
    // Finishing twice doesn't restart the clock. The second request just shows the current
    // progress.
    if (intake.status === "collecting") Object.assign(intake, { status: "running", finishedAt: Date.now() });
    return ok(c, intakeView(c, intake));
  });
};
