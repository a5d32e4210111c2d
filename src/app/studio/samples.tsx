export { StudioSamplesScreen as default } from "@/features/studio/samples/studio-samples-screen";
