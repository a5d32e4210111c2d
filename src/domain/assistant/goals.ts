import type { ChatBlock } from "./chat-block";

export const CHAT_GOAL_CODES = ["store_setup", "add_products", "setup_payment", "setup_delivery"] as const;
export type ChatGoalCode = (typeof CHAT_GOAL_CODES)[number];

/** Goals for a shop that is already set up. */
export const SHOP_TASKS = {
  add_products: { title: "ثبت محصول", description: "با عکس یا دستی، چند دقیقه‌ای" },
  setup_payment: { title: "تنظیم دریافت پول", description: "درگاه پرداخت یا کارت‌به‌کارت" },
  setup_delivery: { title: "تنظیم ارسال", description: "شهر مبدأ، روش و هزینهٔ ارسال" },
} as const satisfies Partial<Record<ChatGoalCode, { title: string; description: string }>>;

export const CHAT_GOAL_STATUSES = ["active", "completed", "abandoned"] as const;
/** The access status of a business that is still being set up. */
export const SETUP_MODE_STATUS = "setup";

export const CHAT_BLOCK_KINDS = [
  "form",
  "choice",
  "upload",
  "palette",
  "product_drafts",
  "design_gallery",
  "site_preview",
  "finish",
] as const;
export type ChatBlockKind = (typeof CHAT_BLOCK_KINDS)[number];

/** For each kind, the newest version (`v`) that this app can render. */
export const CHAT_BLOCK_VERSIONS: Readonly<Record<ChatBlockKind, number>> = {
  form: 1,
  choice: 1,
  upload: 1,
  palette: 1,
  product_drafts: 1,
  design_gallery: 1,
  site_preview: 1,
  finish: 1,
};

export function canRenderChatBlock<T extends Pick<ChatBlock, "kind" | "v">>(
  block: T,
): block is T & { kind: ChatBlockKind } {
  return (
    Object.hasOwn(CHAT_BLOCK_VERSIONS, block.kind) &&
    block.v <= CHAT_BLOCK_VERSIONS[block.kind as ChatBlockKind]
  );
}
