export { CaptureResult as default } from "@/features/shop-start/intake/intake-result-screen";
