/*
 * Holds the labels of the sale channels, as options to choose from and for showing a single value.
 */
import type { SaleKind } from "@/domain/catalog/product-record";

export const SALE_KIND_OPTIONS: { value: SaleKind; label: string }[] = [
  { value: "BOTH", label: "حضوری و آنلاین" },
  { value: "IN_PERSON_ONLY", label: "فقط حضوری" },
  { value: "ONLINE_ONLY", label: "فقط آنلاین" },
];

export function getSaleKindLabel(saleKind: string | null | undefined): string {
  // An unknown or missing kind gets the label of the first option, so "BOTH" must stay first.
  return (SALE_KIND_OPTIONS.find(({ value }) => value === saleKind) ?? SALE_KIND_OPTIONS[0]).label;
}
