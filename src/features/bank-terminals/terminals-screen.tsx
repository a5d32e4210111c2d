import { Redirect } from "expo-router";

/** Redirects to the manage tab, which has the list of terminals. */
export const TerminalsScreen = () => (
  <Redirect href={{ pathname: "/(tabs)/manage", params: { type: "bank-terminals" } }} />
);
