/*
 * Builds the customer list of a sample shop from a table of names. A customer's position in
 * `PEOPLE` decides nearly everything else: the id, the mobile number and the creation date are
 * computed from it, and the lists of exceptions refer to it. Other sample records call
 * `customersOf` with a place to find their buyers.
 */
import { type Place, records } from "../shop";

export interface Customer {
  id: number;
  firstName: string;
  lastName: string;
  mobile: string;
  email: string;
  customerGroupIds: number[];
  isActive: boolean;
  archivedAt: string | null;
  createdAt: string;
}

const LOYAL = 1;
const COLLEAGUES = 2;

/** A customer group pays `pricePercent` percent of the usual price. Only `COLLEAGUES` (other businesses) pay less. */
export const GROUPS = [
  { id: COLLEAGUES, name: "همکاران", description: "کافه‌ها و مغازه‌های محله", priority: 2, pricePercent: 90 },
  { id: LOYAL, name: "مشتریان همیشگی", description: null, priority: 1, pricePercent: 100 },
  { id: 3, name: "سفارش‌های اداری", description: "خرید ماهانه شرکت‌ها", priority: 0, pricePercent: 100 },
];

const PEOPLE: [first: string, last: string, groups?: number[]][] = [
  ["شهرزاد", "امینی", [LOYAL]],
  ["بهرام", "توکلی"],
  ["لیلا", "حیدری", [LOYAL]],
  ["کافه", "بهارستان", [COLLEAGUES, LOYAL]],
  ["آرش", "نوروزی"],
  ["مهتاب", "قنبری"],
  ["حسن", "یعقوبی", [LOYAL]],
  ["سپیده", "مرادی"],
  ["نیما", "خسروی"],
  ["فاطمه", "زارعی", [LOYAL]],
  ["امیرحسین", "صالحی"],
  ["طاهره", "کریمی"],
  ["رستوران", "ایوان", [COLLEAGUES]],
  ["پویا", "علی‌پور"],
  ["نگار", "سلطانی", [LOYAL]],
  ["جواد", "محمودی"],
  ["ثریا", "جعفری"],
  ["کیوان", "فروتن"],
  ["شرکت", "پیشگامان سازه البرز", [3]],
  ["ریحانه", "موسوی"],
  ["داوود", "شریفی"],
  ["الهام", "باقری", [LOYAL]],
  ["مجید", "رحمتی"],
  ["ستاره", "ایزدی"],
  ["هوشنگ", "پارسا"],
  ["معصومه", "عباسی"],
  ["فرزاد", "منصوری"],
  ["گلناز", "طباطبایی"],
  ["اکبر", "نظری"],
  ["ویدا", "هاشمی"],
  ["سیاوش", "دهقان"],
  ["زهرا", "اسماعیلی", [LOYAL]],
  ["مسعود", "بیات"],
  ["پروانه", "فرهادی"],
  ["قنادی", "شیرین‌کام", [COLLEAGUES]],
  ["ایمان", "غلامی"],
  ["شیدا", "عظیمی"],
  ["رضا", "کیانی"],
  ["خدیجه", "نجفی"],
  ["علیرضا سیدمحمدمهدی", "حسینی طباطبایی اردکانی"],
];

/**
 * These three lists hold indexes into `PEOPLE`, not ids, so 16 means the customer with id 17. Add
 * new people at the end, or the exceptions pass to other customers.
 */
const INACTIVE = [16, 28];
const ARCHIVED = [38];
const WITHOUT_MOBILE = [25, 39];

function sampleCustomers({ business }: Place): Customer[] {
  if (business.filled === "empty") return [];
  // Ids start at 1, indexes at 0. For index 4, the mobile number ends in 5550248, and the creation
  // day is 1 + 36 = 37 May, which `Date.UTC` carries over to 6 June 2024.
  return PEOPLE.map(([firstName, lastName, customerGroupIds = []], index) => ({
    id: index + 1,
    firstName,
    lastName,
    mobile: WITHOUT_MOBILE.includes(index) ? "" : `0912${String(5_550_100 + index * 37)}`,
    email: index === 18 ? "kharid@example.com" : "",
    customerGroupIds,
    isActive: !INACTIVE.includes(index),
    archivedAt: ARCHIVED.includes(index) ? "2025-08-14T10:00:00.000Z" : null,
    createdAt: new Date(Date.UTC(2024, 4, 1 + index * 9)).toISOString(),
  }));
}

export const customersOf = records("customers", sampleCustomers);
