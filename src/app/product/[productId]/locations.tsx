export { ProductLocationsScreen as default } from "@/features/inventory/locations/product-locations-screen";
