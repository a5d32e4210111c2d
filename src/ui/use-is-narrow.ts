import { useWindowDimensions } from "react-native";

/** True on the smallest phones, and on others with a large font, where text needs the space of icons and gaps. */
export function useIsNarrow() {
  const { width, fontScale } = useWindowDimensions();
  return width / fontScale < 360;
}
