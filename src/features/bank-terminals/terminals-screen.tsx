import { Redirect } from "expo-router";

/** The terminals stand among the lists of the manage tab. */
export const TerminalsScreen = () => (
  <Redirect href={{ pathname: "/(tabs)/manage", params: { type: "bank-terminals" } }} />
);
