export { BusinessOptions as default } from "@/features/sign-in/business-options-screen";
