export { GalleryPage as default } from "@/features/assistant/gallery/gallery-page";
