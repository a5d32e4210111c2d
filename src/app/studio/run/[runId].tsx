export { StudioRunLinkScreen as default } from "@/features/studio/runs/studio-run-link-screen";
