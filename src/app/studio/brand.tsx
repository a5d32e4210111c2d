export { StudioBrandScreen as default } from "@/features/studio/brand/studio-brand-screen";
