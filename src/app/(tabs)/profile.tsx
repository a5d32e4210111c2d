export { ProfilePage as default } from "@/features/settings/profile/profile-page";
