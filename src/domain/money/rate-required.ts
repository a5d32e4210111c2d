import { convertEnglishToPersian } from "../text/digits";

/** The service's error code for a price in a foreign currency for which the document has no exchange rate. */
export const CURRENCY_RATE_REQUIRED = "CURRENCY_RATE_REQUIRED";
export const CURRENCY_RATE_REQUIRED_MESSAGE =
  "قیمت این کالا به ارز دیگری است؛ برای فروش، نرخ آن را در تنظیمات، «نرخ طلا و ارز»، ثبت کنید یا قیمت را به پول فروشگاه بنویسید";

export const foreignPriceNotSellableMessage = (productName: string) =>
  `قیمت «${productName}» به ارز دیگری است؛ نرخ آن را در تنظیمات، «نرخ طلا و ارز»، ثبت کنید یا قیمت را به پول فروشگاه بنویسید`;

export const unconvertibleLinesNotice = (count?: number | null): string | null =>
  count && count > 0 ? `${convertEnglishToPersian(String(count))} قلم بدون نرخ ارز در جمع حساب نشد` : null;
