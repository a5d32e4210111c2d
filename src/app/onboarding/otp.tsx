export { OTPVerification as default } from "@/features/sign-in/otp-screen";
