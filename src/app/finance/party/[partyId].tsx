export { PartyScreen as default } from "@/features/finance/treasury/parties/party-screen";
