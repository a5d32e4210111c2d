import { useWindowDimensions } from "react-native";

/** The smallest phones, or large letters on others: words need the room that icons and spacing have elsewhere. */
export function useIsNarrow() {
  const { width, fontScale } = useWindowDimensions();
  return width / fontScale < 360;
}
