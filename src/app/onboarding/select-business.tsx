export { SelectBusiness as default } from "@/features/sign-in/select-business-screen";
