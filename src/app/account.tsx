export { AccountScreen as default } from "@/features/settings/profile/account-screen";
