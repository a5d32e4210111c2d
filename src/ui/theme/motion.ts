import { Easing as NativeEasing, Platform } from "react-native";
import { Easing, FadeIn, FadeOut, Keyframe, ReduceMotion } from "react-native-reanimated";

/** Durations in ms: a press or toggle, content that appears, one beat of a repeating loop. */
export const MOTION_TIMING = { micro: 140, entrance: 240, ambient: 480 } as const;
export const FAST_OVERLAY_TIMING = { enter: 180, exit: 140 } as const;

const BRAND_CURVE = [0.22, 0.8, 0.3, 1] as const;
const ENTER_CURVE = [0.16, 1, 0.3, 1] as const;
const EXIT_CURVE = [0.4, 0, 1, 1] as const;

export const BRAND_EASING = Easing.bezier(...BRAND_CURVE);
export const BRAND_NATIVE_EASING = NativeEasing.bezier(...BRAND_CURVE);

export const FAST_OVERLAY_ENTER_EASING = Easing.bezier(...ENTER_CURVE);
export const FAST_OVERLAY_EXIT_EASING = Easing.bezier(...EXIT_CURVE);
export const FAST_OVERLAY_REANIMATED_ENTER_EASING = FAST_OVERLAY_ENTER_EASING;
export const FAST_OVERLAY_REANIMATED_EXIT_EASING = FAST_OVERLAY_EXIT_EASING;
export const FAST_OVERLAY_NATIVE_ENTER_EASING = NativeEasing.bezier(...ENTER_CURVE);
export const FAST_OVERLAY_NATIVE_EXIT_EASING = NativeEasing.bezier(...EXIT_CURVE);

export const FAST_BOTTOM_SHEET_TIMING_CONFIG = {
  duration: 260,
  easing: FAST_OVERLAY_ENTER_EASING,
  reduceMotion: ReduceMotion.System,
};

/** Opacity of the backdrop before the sheet opens, while it is open, and after it closes. */
export const FAST_BOTTOM_SHEET_OVERLAY_ANIMATION = {
  opacity: { value: [0, 1, 0] as [number, number, number] },
};

export const FAST_POPUP_OVERLAY_ANIMATION = {
  entering: FadeIn.duration(FAST_OVERLAY_TIMING.enter).reduceMotion(ReduceMotion.System),
  exiting: FadeOut.duration(FAST_OVERLAY_TIMING.exit).reduceMotion(ReduceMotion.System),
};

const GROWING_CONTENT = {
  entering: new Keyframe({
    from: { opacity: 0, transform: [{ scale: 0.96 }] },
    to: { opacity: 1, transform: [{ scale: 1 }], easing: FAST_OVERLAY_ENTER_EASING },
  })
    .duration(FAST_OVERLAY_TIMING.enter)
    .reduceMotion(ReduceMotion.System),
  exiting: new Keyframe({
    from: { opacity: 1, transform: [{ scale: 1 }] },
    to: { opacity: 0, transform: [{ scale: 0.97 }], easing: FAST_OVERLAY_EXIT_EASING },
  })
    .duration(FAST_OVERLAY_TIMING.exit)
    .reduceMotion(ReduceMotion.System),
};

/** In a browser, dialogs only fade, because the scale animation would leave them in a corner of the window. */
export const FAST_DIALOG_CONTENT_ANIMATION =
  Platform.OS === "web" ? FAST_POPUP_OVERLAY_ANIMATION : GROWING_CONTENT;
