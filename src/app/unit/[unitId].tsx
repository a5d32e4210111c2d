export { EditUnit as default } from "@/features/catalog/units/unit-screens";
