export { InboxScreen as default } from "@/features/inbox/list/inbox-screen";
