import { useWindowDimensions } from "react-native";

/** The smallest phones, on which words need the room that others give to spacing and icons. */
export const useIsNarrow = () => useWindowDimensions().width < 360;
