export { TabLayout as default } from "@/shell/tab-layout";

/**
 * Has the router treat the dashboard as the initial route of the tabs.
 */
export const unstable_settings = { initialRouteName: "dashboard" };
