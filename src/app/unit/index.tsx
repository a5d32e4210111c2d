export { CreateUnit as default } from "@/features/catalog/units/unit-screens";
