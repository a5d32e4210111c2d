/*
 * Holds the Persian wording in which the two modes of the sample flow differ, so that the
 * components can look it up by mode instead of branching for each text.
 */
import type { SampleFlowMode } from "./sample-choices";

/**
 * Also serves as the type of the other mode's texts. A key added here must be added to the banner
 * as well, or the file stops compiling.
 */
const PRODUCT_STAGING = {
  productDescription: "عکس محصولی که باید در صحنه تازه قرار بگیرد انتخاب کنید.",
  tips: ["عکس روشن و واضح از کل محصول بهترین نتیجه را می‌دهد.", "پس‌زمینه ساده کمک می‌کند محصول دقیق جدا شود."],
  sampleTitle: "صحنه را انتخاب کنید",
  sampleDescription: "محصول با همین حال‌وهوا عکاسی می‌شود؛ یا صحنه را خودتان توضیح دهید.",
  noun: "صحنه",
  nextLabel: "انتخاب صحنه",
  buildLabel: "ساخت تصویر",
  customDescription: "صحنه را با چند کلمه توضیح دهید.",
  customLabel: "توضیح صحنه",
  customPlaceholder: "محصول روی میز سنگی روشن با نور نرم صبح",
  changeLabel: "تغییر صحنه",
};

/**
 * `tips` is typed as a list of strings, so its length may differ between modes: two for a staging,
 * one for a banner.
 */
export const SAMPLE_FLOW_TEXTS: Record<SampleFlowMode, typeof PRODUCT_STAGING> = {
  PRODUCT_STAGING,
  BANNER_SLIDER: {
    productDescription: "عکس محصولی که در بنر دیده می‌شود انتخاب کنید.",
    tips: ["عکس باکیفیت و بدون متن، بنر تمیزتری می‌سازد."],
    sampleTitle: "طرح بنر",
    sampleDescription: "بنر با سبک این طرح ساخته می‌شود؛ یا طرح دلخواه را توضیح دهید.",
    noun: "طرح",
    nextLabel: "انتخاب طرح",
    buildLabel: "ساخت بنر",
    customDescription: "بنر را خودتان توضیح دهید.",
    customLabel: "توضیح بنر",
    customPlaceholder: "بنر مینیمال کالکشن تابستانی با جای خالی برای عنوان",
    changeLabel: "تغییر طرح",
  },
};
