import { useTheme } from "../theme/use-theme";

/** The common box size of inputs, selects and money fields, so that they line up in a form. */
export const MOBILE_FORM_CONTROL_METRICS = {
  height: 48,
  borderRadius: 12,
  paddingHorizontal: 12,
  paddingVertical: 0,
} as const;

export const MOBILE_COMPACT_FORM_CONTROL_METRICS = {
  height: 36,
  borderRadius: 10,
  paddingHorizontal: 10,
  paddingVertical: 0,
} as const;

/** The caret and selection colours of the app's text inputs. */
export function useSelectionColorProps() {
  const { accent } = useTheme().colors;
  return { selectionColor: accent, cursorColor: accent, selectionHandleColor: accent };
}
