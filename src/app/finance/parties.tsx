export { PartiesScreen as default } from "@/features/finance/treasury/parties/parties-screen";
