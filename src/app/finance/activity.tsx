export { ActivityScreen as default } from "@/features/finance/treasury/activity/activity-screen";
