/*
 * Supplies the example suppliers of a shop by filling short entries up to whole records, or an
 * empty list for a shop that starts empty.
 */
import { type Place, records } from "../shop";

export interface Supplier {
  id: number;
  partyId: string;
  name: string;
  mobile: string;
  email: string;
  address: string;
  isActive: boolean;
  archivedAt: string | null;
}

/**
 * Only the name is required. Ids follow the position in this list, so an entry inserted in the
 * middle shifts the ids after it.
 */
const SUPPLIERS: (Pick<Supplier, "name"> & Partial<Supplier>)[] = [
  { name: "پخش ظروف آشپزخانه کاسپین", address: "تهران، بازار شوش، پاساژ صدف، پلاک ۱۴" },
  { name: "چای گلستان لاهیجان", address: "لاهیجان، خیابان کارگر، کارخانه چای گلستان" },
  { name: "بازرگانی قهوه آرنیکا", email: "sales@example.com" },
  {
    name: "شرکت تولیدی و بازرگانی صنایع چوب و بامبوی سبزاندیشان البرز شمالی",
    address: "کرج، شهرک صنعتی سیمین‌دشت، خیابان نهم غربی، قطعه ۲۱۸",
  },
  { name: "آجیل و خشکبار توکلی" },
  { name: "زعفران قائنات", mobile: "", email: "info@example.com" },
  { name: "پخش مویرگی البرز", isActive: false },
  { name: "کارگاه سفال لالجین", address: "همدان، لالجین، میدان سفال" },
  { name: "واردات بلور یزدان", archivedAt: "2025-05-02T08:30:00.000Z" },
];

function sampleSuppliers({ business }: Place): Supplier[] {
  if (business.filled === "empty") return [];
  // The entry is spread last, so its own fields win, even an empty mobile. The third entry gets id
  // 3, "csupplier0003" and 09127730282, which is 7,730,200 plus 2 × 41.
  return SUPPLIERS.map((supplier, index) => ({
    id: index + 1,
    partyId: `csupplier${String(index + 1).padStart(4, "0")}`,
    mobile: `0912${String(7_730_200 + index * 41)}`,
    email: "",
    address: "",
    isActive: true,
    archivedAt: null,
    ...supplier,
  }));
}

export const suppliersOf = records("suppliers", sampleSuppliers);
