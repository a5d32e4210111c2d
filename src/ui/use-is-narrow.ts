import { useWindowDimensions } from "react-native";

/** True on the smallest phones, and on others with a large font: text then needs the room of icons and spacing. */
export function useIsNarrow() {
  const { width, fontScale } = useWindowDimensions();
  return width / fontScale < 360;
}
