export const SHOP_START_LIMITS = {
  photosPerIntake: 12,
  productsPerPhoto: 15,
  productsPerLink: 24,
  linkLength: 2048,
  descriptionLength: 200,
  handoffTtlSeconds: 600,
  collectingIdleMinutes: 30,
};

/** The stages of setting up a new shop, from nothing to a public site. */
export const SHOP_START_STAGES = ["none", "building", "site", "publishing", "published"] as const;
export type ShopStartStage = (typeof SHOP_START_STAGES)[number];

/** Where the owner continues after the intake, which creates products from photos or a link. */
export const SHOP_START_CONTINUE_PLACES = ["web", "phone"] as const;
export type ShopStartContinuePlace = (typeof SHOP_START_CONTINUE_PLACES)[number];

export const SHOP_START_INTAKE_KINDS = ["photos", "link"] as const;
export type ShopStartIntakeKind = (typeof SHOP_START_INTAKE_KINDS)[number];

export const SHOP_START_INTAKE_SOURCES = ["panel", "app", "web"] as const;
export type ShopStartIntakeSource = (typeof SHOP_START_INTAKE_SOURCES)[number];

export const SHOP_START_INTAKE_STATUSES = ["collecting", "running", "done", "failed"] as const;
export type ShopStartIntakeStatus = (typeof SHOP_START_INTAKE_STATUSES)[number];

/** The statuses of a single photo in an intake. */
export const SHOP_START_ITEM_STATUSES = ["queued", "running", "done", "failed"] as const;
export type ShopStartItemStatus = (typeof SHOP_START_ITEM_STATUSES)[number];

export const SHOP_START_PUBLISH_STATUSES = ["running", "done", "failed"] as const;
export type ShopStartPublishStatus = (typeof SHOP_START_PUBLISH_STATUSES)[number];

/** The shop's own product, or one from the catalogue of its trade. */
export const PRODUCT_ORIGINS = ["MERCHANT", "CATALOG"] as const;
export type ProductOrigin = (typeof PRODUCT_ORIGINS)[number];

export const SHOP_START_INTAKE_MESSAGES = {
  PRODUCT_CAP: "به سقف تعداد کالا رسیدی؛ چند کالای نمونه را پاک کن و دوباره امتحان کن.",
  AI_UNAVAILABLE: "دستیار الان در دسترس نیست. کمی بعد دوباره امتحان کن.",
  NOTHING_FOUND: "کالایی پیدا نشد. از نزدیک‌تر و با نور بیشتر عکس بگیر، یا لینک صفحهٔ کالاها را بده.",
  UNSUPPORTED_SOURCE:
    "این آدرس را هنوز نمی‌توانم بخوانم. لینک سایت یا صفحهٔ کالا را بده، یا از پست‌ها عکس بگیر.",
  FETCH_FAILED: "این صفحه باز نشد. آدرس را نگاه کن و دوباره امتحان کن.",
  BAD_PHOTO: "این عکس خوانده نشد. با دوربین خود پارمل عکس بگیر یا عکس را JPG بفرست.",
  INTERNAL: "مشکلی پیش آمد. دوباره امتحان کن.",
};
export type ShopStartIntakeError = keyof typeof SHOP_START_INTAKE_MESSAGES;

export const SHOP_START_INTAKE_ERRORS = Object.keys(SHOP_START_INTAKE_MESSAGES) as ShopStartIntakeError[];

export const SHOP_START_HANDOFF_PATH = "/capture";

/** A hand-off signs a web panel user in on the phone with a one-time code. One of these screens then opens. */
export const SHOP_START_HANDOFF_THEN = ["camera", "home"] as const;
export type ShopStartHandoffThen = (typeof SHOP_START_HANDOFF_THEN)[number];

/** The code is in the URL's fragment, which browsers do not send to the server, so no server log contains it. */
export function shopStartHandoffUrl(baseUrl: string, code: string): string {
  return `${baseUrl.replace(/\/+$/, "")}${SHOP_START_HANDOFF_PATH}#c=${encodeURIComponent(code)}`;
}

export function shopStartHandoffAppUrl(code: string, then: ShopStartHandoffThen = "camera"): string {
  const link = `parmel://onboarding/handoff?code=${encodeURIComponent(code)}`;
  return then === "home" ? `${link}&then=home` : link;
}
