export { SandboxScreen as default } from "@/features/sandbox/screen/sandbox-screen";
