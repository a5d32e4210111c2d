export { DeveloperServerScreen as default } from "@/features/settings/server-picker-screen";
