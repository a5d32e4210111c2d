/*
 * Defines the records of the shop setup and the readers that turn server replies into them. The
 * readers are built from small field readers that either insist on a value (`filled`) or settle
 * for a default (`flag`, `numberOrZero`, `filledOrNull`), and larger readers reuse smaller ones,
 * as `readPublish` does with `readState`. The functions at the end derive facts from a state or an
 * intake that has been read, such as which of the two businesses, live or sandbox, applies.
 */
import { amount, id, oneOf, orNull, type Read, record, spare, text } from "@/core/http/shape";
import type { BusinessSummary } from "@/core/session/business-store";

type ShopStartBusiness = Pick<BusinessSummary, "id" | "name" | "slug"> & { domain: string };

export type ShopStartIntake = {
  id: string;
  status: string;
  /**
   * The statuses "queued" and "running" mark an item as still being read.
   */
  items: { status: string; thumbnailUrl?: string }[];
  products: { id: string | number; name?: string; imageUrl?: string }[];
  created: number;
  skipped: number;
  message: string | null;
  errorCode?: string;
};

/** How far the setup of a new shop has come, as the server reports it. */
export type ShopStartState = {
  /**
   * A plain string, so a stage the app does not know still passes. The code here compares it with
   * "building", "site", "publishing" and "published".
   */
  stage: string;
  live: ShopStartBusiness;
  sandbox: ShopStartBusiness | null;
  /**
   * Tells which business the server's session is in; it has an effect just when `sandbox` is
   * present too.
   */
  inSandbox: boolean;
  intake: ShopStartIntake | null;
  products: { own: number; ownWithoutPrice: number; catalog: number };
  /**
   * While polling, "failed" ends the wait with `error`, and "done" counts as success together with
   * the stage "published". Null in that stage also counts as published.
   */
  publish: { status: string; error: string | null; finishedAt?: string } | null;
  capturePrompt: boolean;
  continueOn: { on: "web" | "phone"; at: string } | null;
  handoff?: { connectedAt?: string };
  canBringProducts: boolean;
  canPublish: boolean;
};

export type EnterResult = { moved: boolean; businessId: string; state: ShopStartState };
type PublishResult = { state: ShopStartState };
export type HandoffExchange = { token: string; expiresAt: string; businessId: string };
export type HandoffPeek = { adminId: number; businessId: string; shopName: string };

/**
 * Just a literal true counts. A missing value, 1 or "true" gives false, so a permission such as
 * `canPublish` is off unless the server clearly grants it.
 */
const flag: Read<boolean> = (value) => value === true;
/**
 * Null, undefined and text that is no number give 0, while "12" gives 12. Negative numbers pass
 * unchanged.
 */
const numberOrZero: Read<number> = (value) => {
  const number = Number(value ?? 0);
  return Number.isFinite(number) ? number : 0;
};
/**
 * Checks just that the value is an array. The elements are cast, so their fields may differ from
 * the type.
 */
const uncheckedList = <T>(value: unknown) => (Array.isArray(value) ? (value as T[]) : []);
const filledOrNull = spare((value) => (typeof value === "string" && value.trim() ? value : null));
/**
 * Throws on a blank text, which suits ids and tokens that nothing can work without. Gives the
 * trimmed text, unlike `filledOrNull`, which keeps the spaces around it.
 */
const filled: Read<string> = (value) => {
  const given = text(value).trim();
  if (!given) throw new TypeError("nothing in place of a text");
  return given;
};

export const readIntake = record<ShopStartIntake>({
  id: filled,
  status: text,
  items: uncheckedList,
  products: uncheckedList,
  created: numberOrZero,
  skipped: numberOrZero,
  message: filledOrNull,
});

const readProducts = record<ShopStartState["products"]>({
  own: numberOrZero,
  ownWithoutPrice: numberOrZero,
  catalog: numberOrZero,
});

export const readState = record<ShopStartState>({
  stage: text,
  live: record(),
  sandbox: orNull(record()),
  inSandbox: flag,
  intake: orNull(readIntake),
  // If the products are missing or null, an empty record is read instead, so the counts become 0.
  products: (value) => readProducts(value ?? {}),
  publish: orNull(record({ status: text, error: filledOrNull })),
  capturePrompt: flag,
  continueOn: orNull(record({ on: oneOf(["web", "phone"]), at: text })),
  canBringProducts: flag,
  canPublish: flag,
});

export const readEnter = record<EnterResult>({ moved: flag, businessId: filled, state: readState });
export const readPublish = record<PublishResult>({ state: readState });
export const readExchange = record<HandoffExchange>({
  token: filled,
  expiresAt: (value) => filledOrNull(value) ?? "",
  businessId: filled,
});
export const readPeek = record<HandoffPeek>({
  adminId: (value) => amount(id(value)),
  businessId: filled,
  shopName: (value) => filledOrNull(value)?.trim() ?? "",
});

/** The path of the web panel's page for the shop's site. */
export const SHOP_START_PANEL_SITE_PATH = "/my-site";

export const isShopStartPrePublish = (state: ShopStartState | null | undefined) =>
  state?.stage === "building" || state?.stage === "site";

/**
 * The sandbox's site counts as the shop's site until publishing starts. In stage "site" with a
 * sandbox, this gives the sandbox's domain; in stage "publishing", or without a sandbox, the live
 * one.
 */
export function shopStartSiteUrl(state: ShopStartState): string {
  const business = isShopStartPrePublish(state) && state.sandbox ? state.sandbox : state.live;
  return `https://${business.domain}`;
}

/** The id of the business that is selected in the server's session. */
export const sessionBusinessIdOf = (state: ShopStartState) =>
  state.inSandbox && state.sandbox ? state.sandbox.id : state.live.id;

/**
 * A "collecting" intake counts as being read while at least one item is queued or running. With no
 * items yet, or with all of them finished, the result is false, as it is for null.
 */
export function isShopStartIntakeReading(intake: ShopStartIntake | null | undefined): boolean {
  if (intake?.status === "running") return true;
  return (
    intake?.status === "collecting" &&
    intake.items.some(({ status }) => status === "queued" || status === "running")
  );
}
