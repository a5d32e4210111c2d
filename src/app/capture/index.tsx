export { CaptureIntro as default } from "@/features/shop-start/capture/capture-intro";
