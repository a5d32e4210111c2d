export { RecordTransferScreen as default } from "@/features/finance/transfers/record-transfer-screen";
