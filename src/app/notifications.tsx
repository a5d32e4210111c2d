export { NotificationsPage as default } from "@/features/home/notifications/notifications-page";
