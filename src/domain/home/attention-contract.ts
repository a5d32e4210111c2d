/**
 * The service's keys for the items that need the shop's attention, which the home tab lists. The home tab also lists
 * cases to review. Their keys start with `ATTENTION_REVIEW_KEY_PREFIX` and are not included here.
 */
export const ATTENTION_ITEM_KEYS = [
  "orders.awaiting_acceptance",
  "orders.receipts_to_review",
  "orders.to_ship",
  "orders.to_collect",
  "orders.unfinished_payments",
  "inventory.low_stock",
  "conversations.waiting",
  "pos.conflicts",
  "payments.terminal_recovery",
  "inventory.draft_goods_receipts",
  "inventory.draft_increases",
  "inventory.draft_decreases",
  "inventory.draft_waste",
  "inventory.draft_adjustments",
  "inventory.draft_documents",
  "catalog.incomplete.image",
  "catalog.incomplete.category",
  "catalog.incomplete.price",
  "catalog.incomplete.description",
  "catalog.no_min_stock",
  "catalog.enrichment_ready",
  "sms.order_registered_off",
  "sms.credit_low",
  "settings.currency_irr",
] as const;

/** The keys of improvements. Only items with these keys can be snoozed, as they are not urgent. */
export const SNOOZABLE_ATTENTION_KEYS = ATTENTION_ITEM_KEYS.slice(
  ATTENTION_ITEM_KEYS.indexOf("catalog.incomplete.image"),
);

export const isSnoozableAttentionKey = (key: string) => SNOOZABLE_ATTENTION_KEYS.some((one) => one === key);

export const ATTENTION_REVIEW_KEY_PREFIX = "attention.";

export const isAttentionReviewKey = (key: string) =>
  key.startsWith(ATTENTION_REVIEW_KEY_PREFIX) && key.length > ATTENTION_REVIEW_KEY_PREFIX.length;

export const DRAFT_INVENTORY_WORK = {
  GOODS_RECEIPT: { key: "inventory.draft_goods_receipts", label: "رسید دریافت کالا" },
  INVENTORY_INCREASE: { key: "inventory.draft_increases", label: "سند افزایش موجودی" },
  INVENTORY_DECREASE: { key: "inventory.draft_decreases", label: "سند کاهش موجودی" },
  INVENTORY_WASTE: { key: "inventory.draft_waste", label: "سند ضایعات" },
  INVENTORY_ADJUSTMENT: { key: "inventory.draft_adjustments", label: "سند تنظیم موجودی" },
} as const;

export type DraftInventoryWorkType = keyof typeof DRAFT_INVENTORY_WORK;
export const DRAFT_INVENTORY_WORK_TYPES = Object.keys(DRAFT_INVENTORY_WORK) as DraftInventoryWorkType[];

export const isDraftInventoryWorkType = (value: unknown): value is DraftInventoryWorkType =>
  DRAFT_INVENTORY_WORK_TYPES.some((type) => type === value);

/** The sources from which the service collects the items. Its response names those that failed. */
export const ATTENTION_SOURCES = [
  "orders",
  "receipts",
  "catalog",
  "low-stock",
  "sms",
  "currency",
  "draft-documents",
  "terminal-payments",
  "pos-conflicts",
  "attention-items",
  "product-enrichments",
  "checkout-follow-ups",
  "conversations",
  "item-states",
] as const;
export const NOW_LANE_ATTENTION_SOURCES: readonly string[] = [
  "orders",
  "receipts",
  "low-stock",
  "pos-conflicts",
  "attention-items",
  "draft-documents",
  "terminal-payments",
  "conversations",
] satisfies (typeof ATTENTION_SOURCES)[number][];

export const ATTENTION_QUEUE_TITLE = "نیازمند رسیدگی";
export const ATTENTION_SNOOZE_DAYS = 7;
export const PULSE_MAX_SUGGESTIONS = 3;
export const PULSE_MIN_WEEKLY_ORDERS = 10;
export const ATTENTION_STATE_SETTING_KEY = "dashboard_improvement_state";
export const PULSE_SETTING_KEY = "dashboard_pulse";
