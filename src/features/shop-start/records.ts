import type { BusinessSummary } from "@/core/session/business-store";

/** The server's record of how far a shop has come on its way to being open. */
export type ShopStartBusiness = Pick<BusinessSummary, "id" | "name" | "slug"> & { domain: string };

export type ShopStartIntake = {
  id: string;
  status: string;
  items: { status: string; thumbnailUrl?: string }[];
  products: { id: string | number; name?: string; imageUrl?: string }[];
  created: number;
  skipped: number;
  message: string | null;
  errorCode?: string;
};

export type ShopStartState = {
  stage: string;
  live: ShopStartBusiness;
  sandbox: ShopStartBusiness | null;
  inSandbox: boolean;
  intake: ShopStartIntake | null;
  products: { own: number; ownWithoutPrice: number; catalog: number };
  publish: { status: string; error: string | null; finishedAt?: string } | null;
  capturePrompt: boolean;
  continueOn: { on: "web" | "phone"; at: string } | null;
  handoff?: { connectedAt?: string };
  canBringProducts: boolean;
  canPublish: boolean;
};

export type EnterResult = { moved: boolean; businessId: string; state: ShopStartState };
export type PublishResult = { state: ShopStartState };
export type HandoffExchange = { token: string; expiresAt: string; businessId: string };
export type HandoffPeek = { adminId: number; businessId: string; shopName: string };

type Json = Record<string, unknown>;

export const asRecord = (value: unknown): Json | null =>
  typeof value === "object" && value !== null && !Array.isArray(value) ? (value as Json) : null;

/** A text or a finite number; blanks and anything else count as missing. */
export function readId(value: unknown): string | null {
  if (typeof value === "number") return Number.isFinite(value) ? String(value) : null;
  return typeof value === "string" ? value.trim() || null : null;
}

const filled = (value: unknown) => (typeof value === "string" && value.trim() ? value : null);
const list = <T>(value: unknown) => (Array.isArray(value) ? (value as T[]) : []);
function count(value: unknown): number {
  const number = Number(value ?? 0);
  return Number.isFinite(number) ? number : 0;
}

export function readIntake(value: unknown): ShopStartIntake | null {
  const record = asRecord(value);
  const id = readId(record?.id);
  if (!record || !id || typeof record.status !== "string") return null;
  return {
    ...record,
    id,
    status: record.status,
    items: list(record.items),
    products: list(record.products),
    created: count(record.created),
    skipped: count(record.skipped),
    message: filled(record.message),
  };
}

function readPublishRecord(value: unknown): ShopStartState["publish"] {
  const record = asRecord(value);
  if (!record || typeof record.status !== "string") return null;
  return { ...record, status: record.status, error: filled(record.error) };
}

function readContinueOn(value: unknown): ShopStartState["continueOn"] {
  const record = asRecord(value);
  if (record?.on !== "web" && record?.on !== "phone") return null;
  return typeof record.at === "string" ? { ...record, on: record.on, at: record.at } : null;
}

export function readState(value: unknown): ShopStartState | null {
  const record = asRecord(value);
  const live = asRecord(record?.live);
  if (!record || !live || typeof record.stage !== "string") return null;
  const products = asRecord(record.products);
  return {
    ...record,
    stage: record.stage,
    live: live as ShopStartBusiness,
    sandbox: asRecord(record.sandbox) as ShopStartBusiness | null,
    inSandbox: record.inSandbox === true,
    intake: readIntake(record.intake),
    products: {
      own: count(products?.own),
      ownWithoutPrice: count(products?.ownWithoutPrice),
      catalog: count(products?.catalog),
    },
    publish: readPublishRecord(record.publish),
    capturePrompt: record.capturePrompt === true,
    continueOn: readContinueOn(record.continueOn),
    canBringProducts: record.canBringProducts === true,
    canPublish: record.canPublish === true,
  };
}

export function readEnter(value: unknown): EnterResult | null {
  const record = asRecord(value);
  const businessId = readId(record?.businessId);
  const state = readState(record?.state);
  return businessId && state ? { moved: record?.moved === true, businessId, state } : null;
}

export function readPublish(value: unknown): PublishResult | null {
  const state = readState(asRecord(value)?.state);
  return state && { state };
}

export function readExchange(value: unknown): HandoffExchange | null {
  const record = asRecord(value);
  const businessId = readId(record?.businessId);
  if (!businessId || typeof record?.token !== "string" || !record.token) return null;
  return {
    token: record.token,
    expiresAt: typeof record.expiresAt === "string" ? record.expiresAt : "",
    businessId,
  };
}

export function readPeek(value: unknown): HandoffPeek | null {
  const record = asRecord(value);
  const businessId = readId(record?.businessId);
  const adminId = Number(record?.adminId);
  if (!businessId || !Number.isFinite(adminId) || adminId <= 0) return null;
  return {
    adminId,
    businessId,
    shopName: typeof record?.shopName === "string" ? record.shopName.trim() : "",
  };
}

/** For calls whose reply nobody reads: any success will do. */
export const readAny = (value: unknown): Json => asRecord(value) ?? {};

/** The web panel's page for the site. */
export const SHOP_START_PANEL_SITE_PATH = "/my-site";

export const isShopStartPrePublish = (state: ShopStartState | null | undefined) =>
  state?.stage === "building" || state?.stage === "site";

export function shopStartSiteUrl(state: ShopStartState): string {
  const business = isShopStartPrePublish(state) && state.sandbox ? state.sandbox : state.live;
  return `https://${business.domain}`;
}

/** The business that the server's session stands in. */
export const sessionBusinessIdOf = (state: ShopStartState) =>
  state.inSandbox && state.sandbox ? state.sandbox.id : state.live.id;

export function isShopStartIntakeReading(intake: ShopStartIntake | null | undefined): boolean {
  if (intake?.status === "running") return true;
  return (
    intake?.status === "collecting" &&
    intake.items.some(({ status }) => status === "queued" || status === "running")
  );
}
