import CreditCard from "lucide-react-native/icons/credit-card";
import Globe from "lucide-react-native/icons/globe";
import HandCoins from "lucide-react-native/icons/hand-coins";
import Landmark from "lucide-react-native/icons/landmark";
import Truck from "lucide-react-native/icons/truck";
import Wallet from "lucide-react-native/icons/wallet";
import type { MoneyAccountType } from "@/domain/accounting/records";
import type { IconComponent } from "@/ui/icon";

const ICONS: Record<MoneyAccountType, IconComponent> = {
  BANK: Landmark,
  CASHBOX: Wallet,
  PETTY_CASH: HandCoins,
  TERMINAL_CLEARING: CreditCard,
  GATEWAY_CLEARING: Globe,
  CARRIER_CLEARING: Truck,
  BNPL_CLEARING: Globe,
};

/** The icon for a type of money account; a wallet if the app does not know the type. */
export function accountIcon(type: string | null | undefined): IconComponent {
  return type && Object.hasOwn(ICONS, type) ? ICONS[type as MoneyAccountType] : Wallet;
}
