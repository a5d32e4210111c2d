export { ApprovalScreen as default } from "@/features/finance/treasury/approvals/approval-screen";
