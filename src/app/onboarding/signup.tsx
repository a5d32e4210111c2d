export { Signup as default } from "@/features/sign-in/signup-screen";
