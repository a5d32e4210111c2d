export { CreateBranch as default } from "@/features/catalog/branches/branch-screens";
