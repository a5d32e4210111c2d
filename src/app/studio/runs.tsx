export { StudioRunsScreen as default } from "@/features/studio/runs/studio-runs-screen";
