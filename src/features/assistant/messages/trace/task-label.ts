import type { ChatTask } from "@/domain/assistant/chat-task";

export const STEP_LABEL_FALLBACK = "انجام کار";

const STEP_VERBS = new Map<string, { verb: string; many: boolean }>([
  ["list", { verb: "جستجوی", many: true }],
  ["search", { verb: "جستجوی", many: true }],
  ["find", { verb: "جستجوی", many: true }],
  ["get", { verb: "بررسی", many: false }],
  ["count", { verb: "شمارش", many: true }],
  ["report", { verb: "گزارش", many: false }],
  ["summary", { verb: "خلاصه‌ی", many: false }],
  ["stats", { verb: "آمار", many: false }],
]);

/** Singular and plural. */
const STEP_NOUNS = new Map<string, [string, string]>([
  ["account", ["حساب", "حساب‌ها"]],
  ["branch", ["شعبه", "شعبه‌ها"]],
  ["category", ["دسته‌بندی", "دسته‌بندی‌ها"]],
  ["currency", ["ارز", "ارزها"]],
  ["customer", ["مشتری", "مشتری‌ها"]],
  ["discount", ["تخفیف", "تخفیف‌ها"]],
  ["document", ["سند", "اسناد"]],
  ["expense", ["هزینه", "هزینه‌ها"]],
  ["inventory", ["موجودی", "موجودی"]],
  ["invoice", ["فاکتور", "فاکتورها"]],
  ["order", ["سفارش", "سفارش‌ها"]],
  ["party", ["طرف حساب", "طرف حساب‌ها"]],
  ["payment", ["پرداخت", "پرداخت‌ها"]],
  ["product", ["محصول", "محصولات"]],
  ["sale", ["فروش", "فروش"]],
  ["stock", ["موجودی", "موجودی"]],
  ["supplier", ["تأمین‌کننده", "تأمین‌کنندگان"]],
  ["unit", ["واحد", "واحدها"]],
  ["variant", ["تنوع محصول", "تنوع‌های محصول"]],
]);

/** Task names from the service that do not describe the step. */
const GENERIC_TASK_NAMES = ["عملیات", "لیست", "دریافت", "default", ""];

/** Describes a step in Persian. For example, the tool "list_products" becomes "جستجوی محصولات". */
export function taskLabel({ taskName, toolName }: Pick<ChatTask, "taskName" | "toolName">): string {
  const name = taskName?.trim() ?? "";
  const words = (toolName ?? "").toLowerCase().split("_").filter(Boolean);
  const verb = words.map((word) => STEP_VERBS.get(word)).find((found) => found);
  const [first, ...others] = words.map((word) => STEP_NOUNS.get(singular(word))).filter((noun) => !!noun);
  if (verb && first) {
    return [verb.verb, first[verb.many ? 1 : 0], ...others.map(([one]) => one)].join(" ");
  }
  return GENERIC_TASK_NAMES.includes(name) ? STEP_LABEL_FALLBACK : name;
}

function singular(word: string): string {
  if (word.endsWith("ies")) return `${word.slice(0, -3)}y`;
  if (word === "sales") return "sale";
  return word.endsWith("s") && !word.endsWith("ss") ? word.slice(0, -1) : word;
}

/** Formats a duration in a few characters, or returns null if it is missing or shorter than a second. */
export function formatStepDuration(milliseconds?: number | null): string | null {
  if (!milliseconds || !(milliseconds >= 1000)) return null;
  const seconds = milliseconds / 1000;
  if (seconds < 10) return `${seconds.toFixed(1).replace(".", "٫")}ث`;
  const whole = Math.round(seconds);
  if (seconds < 60) return `${whole}ث`;
  return `${Math.floor(whole / 60)}:${String(whole % 60).padStart(2, "0")}`;
}
