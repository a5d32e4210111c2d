export { StudioBatchCreateScreen as default } from "@/features/studio/batch/studio-batch-create-screen";
