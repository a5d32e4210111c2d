import { Stack } from "expo-router";
import { FINANCE_RECORD_FORMS, FINANCE_SCREENS } from "@/features/finance/core/screens";
import { useRenewEachDay } from "@/features/finance/core/use-renew-each-day";
import { LedgerScope } from "@/features/finance/treasury/accounts/ledger-scope";
import { GatedStack } from "@/shell/folder-stack";

/** A finance screen that a link opens has the finance home beneath it. */
export const unstable_settings = { initialRouteName: "index" };

export default function FinanceLayout() {
  useRenewEachDay();
  return (
    <LedgerScope>
      <GatedStack folder="finance" animation="slide_from_right">
        {FINANCE_SCREENS.map(([name, title]) => (
          <Stack.Screen key={name} name={name} options={{ title }} />
        ))}
        {FINANCE_RECORD_FORMS.map(([name, title]) => (
          <Stack.Screen
            key={name}
            name={name}
            options={{ title, animation: "slide_from_bottom", gestureEnabled: false }}
          />
        ))}
      </GatedStack>
    </LedgerScope>
  );
}
