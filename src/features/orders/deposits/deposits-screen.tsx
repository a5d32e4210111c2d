import { Redirect, useLocalSearchParams } from "expo-router";
import { DepositReceiptsScreen } from "./deposit-receipts-screen";

/** Shows the deposit receipts if `tab` is "receipts"; otherwise redirects to the open deposit orders. */
export function DepositsScreen() {
  const { tab, customerId, overdue } = useLocalSearchParams<{
    tab?: string;
    customerId?: string;
    overdue?: string;
  }>();
  if (tab === "receipts") return <DepositReceiptsScreen customerId={customerId} />;
  const params = {
    kind: "DEPOSIT_ORDER",
    ...(overdue === "1" && { overdue }),
    ...(customerId && { customerId }),
  };
  return <Redirect href={{ pathname: "/orders/open-balances", params }} />;
}
