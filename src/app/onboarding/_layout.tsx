export { OnboardingLayout as default } from "@/features/sign-in/onboarding-layout";
