export { RecordVoucherScreen as default } from "@/features/finance/vouchers/record-voucher-screen";
