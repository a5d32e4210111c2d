export const shippingLabelPresetValues = ["THERMAL_100x100", "THERMAL_100x150"] as const;
export type ShippingLabelPreset = (typeof shippingLabelPresetValues)[number];

export const SHIPPING_LABEL_PRESET_DIMENSIONS: Readonly<
  Record<ShippingLabelPreset, { widthMm: number; heightMm: number }>
> = {
  THERMAL_100x100: { widthMm: 100, heightMm: 100 },
  THERMAL_100x150: { widthMm: 100, heightMm: 150 },
};

const DEFAULT_PRESET = "THERMAL_100x150";
/** Sheet formats that are no longer offered but may still be stored. They are read as the default, the closest size. */
const ALIASES = ["A4_105x148", "A5_148x210", "LETTER_101x152"];

export const SHIPPING_LABEL_DIMENSION_LIMITS = {
  minWidthMm: 40,
  maxWidthMm: 220,
  minHeightMm: 40,
  maxHeightMm: 320,
  minPageMarginMm: 0,
  maxPageMarginMm: 20,
  minContentPaddingMm: 0,
  maxContentPaddingMm: 20,
  minFontScale: 0.8,
  maxFontScale: 1.4,
} as const;

export type ShippingLabelSettings = {
  enabled: boolean;
  preset: ShippingLabelPreset;
  widthMm: number;
  heightMm: number;
  pageMarginMm: number;
  contentPaddingMm: number;
  fontScale: number;
  /** Whether to print a guide line along the label's edge. */
  showBorderGuide: boolean;
};

export const DEFAULT_SHIPPING_LABEL_SETTINGS: Readonly<ShippingLabelSettings> = {
  enabled: false,
  preset: DEFAULT_PRESET,
  ...SHIPPING_LABEL_PRESET_DIMENSIONS[DEFAULT_PRESET],
  pageMarginMm: 2,
  contentPaddingMm: 4,
  fontScale: 1,
  showBorderGuide: false,
};

export const isShippingLabelPreset = (value: unknown): value is ShippingLabelPreset =>
  shippingLabelPresetValues.some((preset) => preset === value);

export function normalizeShippingLabelPreset(value?: string | null): ShippingLabelPreset | undefined {
  if (isShippingLabelPreset(value)) return value;
  return ALIASES.some((alias) => alias === value) ? DEFAULT_PRESET : undefined;
}

/** Limits a value to the range. A value that is not a number becomes `min`, so that the print stays on the label. */
function clamp(value: unknown, min: number, max: number): number {
  const number = Number(value);
  return Number.isFinite(number) ? Math.min(max, Math.max(min, number)) : min;
}

/** Returns complete, printable settings, even if stored values are missing or invalid. */
export function resolveShippingLabelSettings(
  stored?: { [Name in keyof ShippingLabelSettings]?: unknown } | null,
): ShippingLabelSettings {
  const { enabled, preset, showBorderGuide, ...sizes } = DEFAULT_SHIPPING_LABEL_SETTINGS;
  const limits = SHIPPING_LABEL_DIMENSION_LIMITS;
  const size = (name: keyof typeof sizes, min: number, max: number) =>
    clamp(stored?.[name] ?? sizes[name], min, max);
  return {
    enabled: Boolean(stored?.enabled ?? enabled),
    preset: normalizeShippingLabelPreset(String(stored?.preset ?? "")) ?? preset,
    widthMm: size("widthMm", limits.minWidthMm, limits.maxWidthMm),
    heightMm: size("heightMm", limits.minHeightMm, limits.maxHeightMm),
    pageMarginMm: size("pageMarginMm", limits.minPageMarginMm, limits.maxPageMarginMm),
    contentPaddingMm: size("contentPaddingMm", limits.minContentPaddingMm, limits.maxContentPaddingMm),
    fontScale: size("fontScale", limits.minFontScale, limits.maxFontScale),
    showBorderGuide: Boolean(stored?.showBorderGuide ?? showBorderGuide),
  };
}
