import type { InboxView } from "@/domain/inbox/records";

/** The tabs above the conversation list, each with the text for an empty list. */
export const VIEWS: readonly { value: InboxView; label: string; emptyText: string }[] = [
  {
    value: "all",
    label: "همه",
    emptyText: "هنوز گفتگویی نیست. پیام مشتری‌ها از همهٔ کانال‌ها اینجا می‌آید.",
  },
  { value: "mine", label: "مال من", emptyText: "گفتگویی به شما سپرده نشده است." },
  { value: "unassigned", label: "بدون مسئول", emptyText: "همهٔ گفتگوها مسئول دارند." },
  { value: "waiting", label: "منتظر یک نفر", emptyText: "هیچ مشتری منتظر یک نفر نیست." },
];
