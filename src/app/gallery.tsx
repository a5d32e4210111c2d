export { GalleryPage as default } from "@/media/gallery/gallery-page";
