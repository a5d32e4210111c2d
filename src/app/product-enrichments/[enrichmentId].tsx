export { ProductEnrichmentReviewPage as default } from "@/features/catalog/magic/enrichments/enrichment-review-page";
