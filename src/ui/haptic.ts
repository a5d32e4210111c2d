import * as Haptics from "expo-haptics";

let hapticsEnabled = true;

export const setHapticsEnabled = (enabled: boolean) => {
  hapticsEnabled = enabled;
};
export const areHapticsEnabled = () => hapticsEnabled;

/** A cue never delays or breaks what the user did: nobody waits for it, and its failure is ignored. */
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
  /** The question before something that destroys. */
  destructiveArm: impact(Haptics.ImpactFeedbackStyle.Medium),
  /** The shop's first sale. */
  milestone: impact(Haptics.ImpactFeedbackStyle.Heavy),
};

const withCue = (play: () => void) => (action: () => unknown) => () => {
  play();
  void action();
};
/** For `onPress`: a press that is felt. */
export const withImpact = withCue(haptic.impact);
/** For `onPress`: a choice that is felt. */
export const withSelection = withCue(haptic.selection);
