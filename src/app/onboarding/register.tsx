export { Register as default } from "@/features/sign-in/register-screen";
