/*
 * Formats inbox amounts as a rounded number followed by the currency label, with a fixed text for
 * a missing price.
 */
import type { LabelledAmount } from "@/domain/inbox/records";
import { faNumber } from "@/domain/text/fa-number";

export const amountText = ({ amount, currencyLabel }: LabelledAmount): string =>
  `${faNumber(Math.round(amount))} ${currencyLabel ?? ""}`.trim();

export const priceText = (price: LabelledAmount | null | undefined): string =>
  price ? amountText(price) : "بدون قیمت";
