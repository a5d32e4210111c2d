export { OtaDebugScreen as default } from "@/features/updates/ota-debug-screen";
