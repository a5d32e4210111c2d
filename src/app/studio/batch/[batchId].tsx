export { StudioBatchScreen as default } from "@/features/studio/batch/studio-batch-screen";
