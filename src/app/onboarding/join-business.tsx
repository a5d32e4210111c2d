export { JoinBusiness as default } from "@/features/sign-in/join-business-screen";
