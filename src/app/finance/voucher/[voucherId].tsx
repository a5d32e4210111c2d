export { VoucherScreen as default } from "@/features/finance/vouchers/detail/voucher-screen";
