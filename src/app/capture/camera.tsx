export { CaptureCamera as default } from "@/features/shop-start/capture/shelf-camera-screen";
