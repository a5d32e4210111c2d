export { ProductEnrichmentsPage as default } from "@/features/catalog/magic/enrichments/enrichments-page";
