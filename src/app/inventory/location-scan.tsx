export { LocationScanScreen as default } from "@/features/inventory/locations/location-scan-screen";
