export { ShowcasePage as default } from "@/features/home/samples/showcase-page";
