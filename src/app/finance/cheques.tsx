export { ChequesScreen as default } from "@/features/finance/treasury/cheques/cheques-screen";
