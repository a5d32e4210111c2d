/*
 * Wraps the purchase screen in its own LedgerScope, because the finance layout's scope does not
 * surround this route.
 */
import { PurchaseScreen } from "@/features/finance/purchases/detail/purchase-screen";
import { LedgerScope } from "@/features/finance/treasury/accounts/ledger-scope";

export default function PurchaseOfChat() {
  return (
    <LedgerScope>
      <PurchaseScreen />
    </LedgerScope>
  );
}
