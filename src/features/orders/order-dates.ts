import type { DateLike } from "@/domain/dates/finance-labels";
import { formatJalali, formatJalaliDateTime } from "@/domain/dates/format-jalali";

// Dates on the order screens: "—" if a date is missing or cannot be read.

export const orderDate = (value: DateLike) => formatJalali(value) || "—";
export const orderDateTime = (value: DateLike) => formatJalaliDateTime(value) || "—";
