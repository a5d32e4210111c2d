import { normalizePersianChars } from "../text/persian";
import { resolveTradeCatalogKey, suggestCategoryForWords } from "./trade-keywords";
import type { BusinessCategory, SandboxTradeKey } from "./trades";

export const SANDBOX_SCREEN_PATH = "/sandbox";
/** A path in the web panel, not in this app. */
export const SANDBOX_PANEL_SETTINGS_PATH = "/settings/sandbox";
export const SANDBOX_BUILD_POLL_MS = 2500;
export const STORE_CATEGORY_MAX_LENGTH = 120;

export const SANDBOX_JOB_KINDS = ["sandbox_build", "site_prep", "sandbox_transfer"] as const;

export const SANDBOX_BUILD_STEP_LABELS = {
  catalog: "کالاها",
  parties: "مشتری‌ها",
  documents: "اسناد",
  site: "سایت",
};

export type SandboxBuildStep = keyof typeof SANDBOX_BUILD_STEP_LABELS;

export const SANDBOX_BUILD_STEPS = Object.keys(SANDBOX_BUILD_STEP_LABELS) as SandboxBuildStep[];

export const SANDBOX_SETTINGS_GROUP_LABELS = {
  units: "واحدهای اندازه‌گیری",
  shipping: "روش‌های ارسال",
  print: "قالب چاپ فاکتور و برچسب",
  roles: "نقش‌ها و دسترسی‌ها",
  tax: "تنظیمات مالیات",
};

export const SANDBOX_SETTINGS_GROUPS = Object.keys(
  SANDBOX_SETTINGS_GROUP_LABELS,
) as (keyof typeof SANDBOX_SETTINGS_GROUP_LABELS)[];

/** A background job that the server runs for a practice copy. */
export type SandboxJob = {
  id: string;
  kind: (typeof SANDBOX_JOB_KINDS)[number];
  status: "QUEUED" | "RUNNING" | "SUCCEEDED" | "FAILED" | "EXPIRED";
  /** For a "sandbox_build" job: "reset" means a rebuild, anything else the first build. */
  mode?: string | null;
  step?: string | null;
  error?: string | null;
};

type MaybeJob = SandboxJob | null | undefined;

export function isSandboxJobRunning(job: MaybeJob): boolean {
  return job?.status === "QUEUED" || job?.status === "RUNNING";
}

export function isSandboxBuildFailed(job: MaybeJob): boolean {
  return job?.kind === "sandbox_build" && (job.status === "FAILED" || job.status === "EXPIRED");
}

export function isFirstSandboxBuild(job: MaybeJob): boolean {
  return job?.kind === "sandbox_build" && job.mode !== "reset";
}

export function isSitePrepRunning(job: MaybeJob): boolean {
  return job?.kind === "site_prep" && isSandboxJobRunning(job);
}

export type SandboxBuildStepState = {
  key: SandboxBuildStep;
  label: string;
  state: "done" | "current" | "pending";
};

export function sandboxBuildStepStates(job: MaybeJob): SandboxBuildStepState[] {
  const current = job?.step ? SANDBOX_BUILD_STEPS.indexOf(job.step as SandboxBuildStep) : 0;
  const stateAt = (position: number) => {
    if (job?.status === "SUCCEEDED" || position < current) return "done";
    return position === current ? "current" : "pending";
  };
  return SANDBOX_BUILD_STEPS.map((key, position) => ({
    key,
    label: SANDBOX_BUILD_STEP_LABELS[key],
    state: stateAt(position),
  }));
}

/** Returns the state of a job that a screen started at `since`. A status received before that is ignored. */
export function watchSandboxJob(watched: {
  jobId: string | null | undefined;
  since: number;
  status: { job?: SandboxJob | null } | null | undefined;
  statusUpdatedAt: number;
}): "idle" | "running" | "done" | "failed" {
  if (!watched.jobId) return "idle";
  if (!watched.status || watched.statusUpdatedAt < watched.since) return "running";
  const { job } = watched.status;
  if (job?.id !== watched.jobId) return "done";
  if (isSandboxJobRunning(job)) return "running";
  return job.status === "SUCCEEDED" ? "done" : "failed";
}

/** What a practice copy is built from: the samples of a trade, or the live shop itself. */
export type SandboxSource = { type: "trade"; key: SandboxTradeKey } | { type: "copy" };

export function pickSourceCategory(
  categories: readonly BusinessCategory[],
  chosenId: string | null | undefined,
  storeCategory: string | null | undefined,
): BusinessCategory | null {
  const name = storeCategory?.trim();
  const trade = resolveTradeCatalogKey(storeCategory);
  return (
    categories.find((category) => category.id === chosenId) ??
    categories.find((category) => category.name === name) ??
    categories.find((category) => category.tradeKey === trade) ??
    null
  );
}

export function sandboxSourceOf(
  sourceType: SandboxSource["type"],
  category: BusinessCategory | null | undefined,
  storeCategory: string | null | undefined,
): SandboxSource {
  if (sourceType === "copy") return { type: "copy" };
  return { type: "trade", key: category?.tradeKey ?? resolveTradeCatalogKey(storeCategory) };
}

export const suggestBusinessCategory = suggestCategoryForWords;

export type TradeChoice = { kind: "category"; category: BusinessCategory } | { kind: "other" };

/** Returns the sign-up fields that say what a new shop sells, or null until the user has chosen or typed it. */
export function tradeSignupFields(
  choice: TradeChoice | null | undefined,
  otherText: string,
): { tradeKey: SandboxTradeKey; storeCategory: string } | null {
  if (!choice) return null;
  if (choice.kind === "category") {
    return { tradeKey: choice.category.tradeKey, storeCategory: choice.category.name };
  }
  const storeCategory = withSingleSpaces(otherText).slice(0, STORE_CATEGORY_MAX_LENGTH).trim();
  return storeCategory ? { tradeKey: "general", storeCategory } : null;
}

export function foldShopName(name: string): string {
  return withSingleSpaces(normalizePersianChars(name));
}

/**
 * Whether the owner has typed the shop's name correctly to confirm a reset. Always false for a shop without a name,
 * because an empty field must not count as confirmed.
 */
export function isShopNameConfirmed(typed: string, shopName: string | null | undefined): boolean {
  const name = foldShopName(shopName ?? "");
  return name !== "" && foldShopName(typed) === name;
}

const withSingleSpaces = (text: string) => text.replace(/\s+/g, " ").trim();
