import { Stack } from "expo-router";
import { FINANCE_RECORD_FORMS, FINANCE_SCREENS } from "@/features/finance/core/screens";
import { useRenewEachDay } from "@/features/finance/core/use-renew-each-day";
import { LedgerScope } from "@/features/finance/treasury/accounts/ledger-scope";
import { GatedStack } from "@/shell/folder-stack";

/** If the app starts at another finance screen, the finance home is put under it, so that Back leads there. */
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
