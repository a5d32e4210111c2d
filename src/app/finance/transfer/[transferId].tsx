export { TransferScreen as default } from "@/features/finance/transfers/detail/transfer-screen";
