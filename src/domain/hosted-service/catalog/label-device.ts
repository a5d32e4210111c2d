/*
 * Builds complete label printer settings from unchecked input and warns about heat spread
 * compensation that lacks its context. The resolver fills gaps and applies the limits, and the
 * warnings expect its result.
 */
import { hold, holdWhole, text, type Untrusted } from "./untrusted";

export const PRODUCT_LABEL_DEVICE_LIMITS = {
  minOffsetMm: -10,
  maxOffsetMm: 10,
  minInkspread: -3,
  maxInkspread: 3,
};

const MAX_TEXT_LENGTH = 60;

/** The calibration of one label printer and its active preset. The presets themselves are in `ProductLabelSettings`. */
export type ProductLabelDeviceSettings = {
  activePresetId: string | null;
  offsetXMm: number;
  offsetYMm: number;
  printerModel: string;
  mediaId: string;
  /**
   * Null means that no value was recorded, which differs from 0, a valid darkness. `speed` is also
   * null if unknown.
   */
  darkness: number | null;
  speed: number | null;
  inkspread: number;
};

/**
 * Works without an argument too: offsets and `inkspread` then start from 0, darkness and speed
 * stay null, and a blank preset id becomes null.
 */
export function resolveProductLabelDeviceSettings(
  device?: Untrusted<ProductLabelDeviceSettings>,
): ProductLabelDeviceSettings {
  const { minOffsetMm, maxOffsetMm, minInkspread, maxInkspread } = PRODUCT_LABEL_DEVICE_LIMITS;
  return {
    activePresetId: (typeof device?.activePresetId === "string" && device.activePresetId.trim()) || null,
    offsetXMm: hold(device?.offsetXMm ?? 0, minOffsetMm, maxOffsetMm),
    offsetYMm: hold(device?.offsetYMm ?? 0, minOffsetMm, maxOffsetMm),
    printerModel: text(device?.printerModel, MAX_TEXT_LENGTH),
    mediaId: text(device?.mediaId, MAX_TEXT_LENGTH),
    darkness: device?.darkness == null ? null : holdWhole(device.darkness, 0, 30),
    speed: device?.speed == null ? null : holdWhole(device.speed, 1, 30),
    inkspread: hold(device?.inkspread ?? 0, minInkspread, maxInkspread),
  };
}

export function calibrationWarnings(device: ProductLabelDeviceSettings): string[] {
  // Both warnings concern the compensation, so without one even a missing printer model is not
  // reported.
  if (device.inkspread === 0) return [];
  const warnings: string[] = [];
  // Compared with null because a recorded darkness of 0 must not cause a warning.
  if (device.darkness === null) {
    warnings.push(
      "جبران پخش حرارت تنظیم شده ولی مقدار تیرگی (darkness) چاپگر ثبت نشده است. اول تیرگی و سرعت چاپگر را تنظیم و ثبت کنید؛ جبران هندسی آخرین راه است.",
    );
  }
  if (!device.printerModel) {
    warnings.push(
      "این کالیبراسیون به چاپگر مشخصی نسبت داده نشده است. با تعویض چاپگر یا رول، مقادیر دیگر معتبر نیستند.",
    );
  }
  return warnings;
}
