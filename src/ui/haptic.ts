import * as Haptics from "expo-haptics";

let hapticsEnabled = true;

export const setHapticsEnabled = (enabled: boolean) => {
  hapticsEnabled = enabled;
};
export const areHapticsEnabled = () => hapticsEnabled;

/** Haptic feedback must never delay or break the user's action: it is not awaited, and its errors are ignored. */
const cue = (play: () => Promise<void>) => () => {
  if (hapticsEnabled) play().catch(() => {});
};
const impact = (style: Haptics.ImpactFeedbackStyle) => cue(async () => Haptics.impactAsync(style));
const outcome = (type: Haptics.NotificationFeedbackType) => cue(async () => Haptics.notificationAsync(type));

export const haptic = {
  /** A choice changed: chip, tab, segment, option. */
  selection: cue(async () => Haptics.selectionAsync()),
  /** A button or card was pressed. */
  impact: impact(Haptics.ImpactFeedbackStyle.Light),
  success: outcome(Haptics.NotificationFeedbackType.Success),
  warning: outcome(Haptics.NotificationFeedbackType.Warning),
  error: outcome(Haptics.NotificationFeedbackType.Error),
  /** The user is asked to confirm something destructive. */
  destructiveArm: impact(Haptics.ImpactFeedbackStyle.Medium),
  /** The shop's first sale on this phone. */
  milestone: impact(Haptics.ImpactFeedbackStyle.Heavy),
};

const withCue = (play: () => void) => (action: () => unknown) => () => {
  play();
  void action();
};
/** Wraps an `onPress` handler: adds the haptic feedback of a button press. */
export const withImpact = withCue(haptic.impact);
/** Wraps an `onPress` handler: adds the haptic feedback of a changed choice. */
export const withSelection = withCue(haptic.selection);
