export { ApprovalsScreen as default } from "@/features/finance/treasury/approvals/approvals-screen";
