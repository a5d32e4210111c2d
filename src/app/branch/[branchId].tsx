export { EditBranch as default } from "@/features/catalog/branches/branch-screens";
