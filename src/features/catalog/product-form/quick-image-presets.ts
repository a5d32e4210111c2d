/** An edit that the studio can apply to an uploaded image in one step, without opening its editor. */
export type QuickImageOpPreset = {
  id: string;
  label: string;
  shortLabel: string;
  operationType: "REMOVE_BG" | "PRODUCT_STAGING";
  /** Only for `REMOVE_BG`. */
  removeBgMode?: "transparent" | "white";
  prompt: string;
};

export const QUICK_IMAGE_OP_PRESETS: readonly QuickImageOpPreset[] = [
  {
    id: "remove-bg-transparent",
    label: "حذف پس‌زمینه (شفاف)",
    shortLabel: "حذف بک گراند",
    operationType: "REMOVE_BG",
    removeBgMode: "transparent",
    prompt: "Remove background and keep a transparent background.",
  },
  {
    id: "remove-bg-white",
    label: "حذف پس‌زمینه (سفید)",
    shortLabel: "بک گراند سفید",
    operationType: "REMOVE_BG",
    removeBgMode: "white",
    prompt: "Remove background and replace with a clean white background.",
  },
  {
    id: "product-staging",
    label: "استیج محصول",
    shortLabel: "استیج محصول",
    operationType: "PRODUCT_STAGING",
    prompt:
      "Create a professional ecommerce product background with this guidance: modern studio style. Dominant background color: NONE.",
  },
];

export const DEFAULT_QUICK_IMAGE_OP_PRESET_ID = QUICK_IMAGE_OP_PRESETS[0].id;

export const findQuickImageOpPreset = (id: string): QuickImageOpPreset =>
  QUICK_IMAGE_OP_PRESETS.find((preset) => preset.id === id) ?? QUICK_IMAGE_OP_PRESETS[0];
