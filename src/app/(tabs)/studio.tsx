export { StudioHomeScreen as default } from "@/features/studio/home/studio-home-screen";
