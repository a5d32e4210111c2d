import { useWindowDimensions } from "react-native";

/** On the narrowest phones the pictures beside names and amounts leave them their room. */
export const useIsNarrow = () => useWindowDimensions().width < 340;
