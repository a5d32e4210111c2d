export { CapturePublish as default } from "@/features/shop-start/publish/publish-screen";
