export { ThreadScreen as default } from "@/features/inbox/thread/thread-screen";
