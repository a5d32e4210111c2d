export { redirectSystemPath } from "@/shell/outside-links";
