/*
 * Shows a sheet with the switches for customer messages, the purchase of credit and the credit
 * history. Two permissions shape it: one allows saving the switches, the other opens the credit
 * tabs and the balance. The settings query feeds the balance card and the switches, while
 * `useSmsChoices` keeps the user's changes apart from the server's values and sends just the
 * events that differ.
 */
import { useState } from "react";
import { useCan } from "@/core/access/permission-checks";
import { useBusinessId, useBusinessStore } from "@/core/session/business-store";
import { useGuideOwner } from "@/core/store-guide";
import { haptic } from "@/ui/haptic";
import { SegmentedTabs } from "@/ui/segmented-tabs";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { useSheetSubmit } from "@/ui/sheet/use-sheet-submit";
import { Toast } from "@/ui/toast";
import { useSmsSettings, useUpdateSmsSettings } from "./api";
import { CustomerTexts } from "./customer-texts";
import { SmsBalanceCard } from "./sms-balance-card";
import { changedEvents, chosenValue, customerEvents, type SmsChoices } from "./sms-choices";
import { SmsCreditHistory } from "./sms-credit-history";
import { SmsCreditManagement } from "./sms-credit-management";

type SmsSettingsSheetProps = { isOpen: boolean; onClose: () => void };

const TABS = [
  { value: "settings", label: "تنظیمات" },
  { value: "credit", label: "شارژ اعتبار" },
  { value: "history", label: "تاریخچه" },
] as const;
type Tab = (typeof TABS)[number]["value"];

/** The automatic text messages to customers, and the credit that pays for them. */
export function SmsSettingsSheet({ isOpen, onClose }: SmsSettingsSheetProps) {
  // Both ids form the key of `SmsCreditManagement` below. A change of business or user therefore
  // remounts it, and the selected package and error text of the previous one are gone.
  const { businessId, adminId } = useGuideOwner();
  const mayChange = useCan("settings.notifications");
  const canSeeCredit = useCan("settings.sms_credit");
  const query = useSmsSettings({ enabled: isOpen });
  const [chosenTab, setTab] = useState<Tab>("settings");
  // Without the credit permission the settings tab is shown whatever was chosen, so losing the
  // permission while "history" is open cannot leave the sheet on a tab that is no longer offered.
  const tab = canSeeCredit ? chosenTab : "settings";
  const { choices, setChoice, changed, save, isSaving } = useSmsChoices(query.data, { isOpen, onClose });
  const credit = canSeeCredit ? query.data?.credit : null;
  return (
    <AppSheet
      isOpen={isOpen}
      onClose={onClose}
      title="پیامک و اعتبار"
      primaryLabel={tab === "settings" && mayChange ? (isSaving ? "در حال ذخیره" : "ذخیره") : undefined}
      primaryAccessibilityLabel="ذخیره تنظیمات پیامک"
      primaryDisabled={isSaving || changed.length === 0}
      onPrimaryPress={save}
    >
      {credit ? <SmsBalanceCard credit={credit} /> : null}
      <SegmentedTabs
        accessibilityLabel="پیامک و اعتبار"
        options={canSeeCredit ? TABS : TABS.slice(0, 1)}
        value={tab}
        onChange={setTab}
      />
      {/* Mounted on every tab, so that pending payments are checked whichever tab is open. */}
      <SmsCreditManagement
        key={`${businessId ?? "none"}:${adminId ?? "none"}`}
        enabled={isOpen && canSeeCredit}
        visible={tab === "credit"}
      />
      {tab === "history" ? <SmsCreditHistory enabled={isOpen} canSeeCredit={canSeeCredit} /> : null}
      {tab === "settings" ? (
        <CustomerTexts
          query={query}
          choices={choices}
          changeCount={changed.length}
          mayChange={mayChange}
          isSaving={isSaving}
          onChange={setChoice}
        />
      ) : null}
    </AppSheet>
  );
}

/** Holds and saves the user's changes to the switches. Closing the sheet does not discard unsaved changes. */
function useSmsChoices(settings: ReturnType<typeof useSmsSettings>["data"], sheet: SmsSettingsSheetProps) {
  const { mutateAsync } = useUpdateSmsSettings();
  const businessId = useBusinessId();
  const [choices, setChoices] = useState<SmsChoices>({});
  // Until the settings have loaded this is empty, which also keeps the save button disabled.
  const changed = settings ? changedEvents(customerEvents(settings), choices) : [];
  const { submit, isSaving } = useSheetSubmit({
    isOpen: sheet.isOpen,
    onOpenChange: sheet.onClose,
    // If the mutation fails, it shows the error in a toast itself.
    send: () => {
      // Turning off `order_registered` alone sends `{ events: { order_registered: { enabled: false
      // } } }`; events that were not changed are left out.
      const updates = changed.map((event) => [event.key, { enabled: chosenValue(choices, event) }]);
      return mutateAsync({ events: Object.fromEntries(updates) });
    },
    onDone: (_, sent) => {
      // After a switch to another business, the toast would seem to be about that business's settings.
      if (useBusinessStore.getState().currentBusinessId !== businessId) return;
      haptic.success();
      Toast.show({ type: "success", text1: "تنظیمات پیامک ذخیره شد" });
      setChoices({});
      sent.close();
    },
  });
  return {
    choices,
    changed,
    isSaving,
    save: submit,
    // `seenServerValue` records what the server had when the user made the choice. `changedEvents`
    // compares it with the current settings and drops the choice if they have changed since. The
    // updater form keeps earlier choices when several switches are flipped before the next render.
    setChoice: (key: string, value: boolean, seenServerValue: boolean) =>
      setChoices((before) => ({ ...before, [key]: { value, seenServerValue } })),
  };
}
