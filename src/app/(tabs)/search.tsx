export { SearchPage as default } from "@/features/home/samples/search-page";
