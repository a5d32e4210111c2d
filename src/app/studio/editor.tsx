export { StudioPage as default } from "@/features/studio/editor/studio-page";
