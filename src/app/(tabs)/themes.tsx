export { Themes as default } from "@/features/settings/appearance/themes-screen";
