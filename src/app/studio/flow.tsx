export { StudioFlowScreen as default } from "@/features/studio/flows/studio-flow-screen";
