/*
 * Keeps the settings menu, the theme and skills sheets and the editors mounted together, and shows
 * or hides each by state in the UI overlay store. The menu, theme and skills sheets have a flag of
 * their own there, while the editors share the single `settingsEditor` value, so at most one
 * editor is open at a time. A menu row opens another sheet by writing to the store, and so can
 * other screens.
 */
import { Fragment } from "react";
import { type SettingsEditor, useUiOverlayStore } from "@/core/navigation/ui-overlay-store";
import { useGuideOwner } from "@/core/store-guide";
import SkillsBottomSheet from "./appearance/skills-bottom-sheet";
import ThemeBottomSheet from "./appearance/theme-bottom-sheet";
import { BusinessIdentitySheet } from "./business/business-identity-sheet";
import { ManufacturerInventorySettingsSheet } from "./business/manufacturer-inventory-sheet";
import { CurrencySheet } from "./currency/currency-sheet";
import { RatesSheet } from "./currency/rates-sheet";
import { CardToCardSheet } from "./payment-methods/card-to-card-sheet";
import { SettingsBottomSheet } from "./sheet/settings-bottom-sheet";
import { ShippingOriginSheet } from "./shipping/shipping-origin-sheet";
import { SmsSettingsSheet } from "./sms/sms-settings-sheet";

/** The settings menu, and the settings sheets that it and other screens open. */
export function SettingsSheets() {
  const overlays = useUiOverlayStore();
  const { setSettingsEditor } = overlays;
  return (
    <>
      <SettingsBottomSheet
        isOpen={overlays.isSettingsOpen}
        onOpenChange={overlays.setSettingsOpen}
        onOpenTheme={() => overlays.setThemeOpen(true)}
        onOpenSkills={() => overlays.setSkillsOpen(true)}
        onOpenManufacturerInventory={() => setSettingsEditor("manufacturer_inventory")}
        onOpenSms={() => setSettingsEditor("sms")}
        onOpenRates={() => setSettingsEditor("rates")}
      />
      <ThemeBottomSheet isOpen={overlays.isThemeOpen} onOpenChange={overlays.setThemeOpen} />
      <SkillsBottomSheet isOpen={overlays.isSkillsOpen} onOpenChange={overlays.setSkillsOpen} />
      <SettingsEditors />
    </>
  );
}

/** Most editors keep unsaved edits when closed. The `key` discards them when the business or the user changes. */
function SettingsEditors() {
  // With business 3 and admin 7 the key is "3:7". A switch to business 4 makes it "4:7", and React
  // then mounts the editors afresh. The menu, theme and skills sheets are outside the fragment and
  // keep their state.
  const { businessId, adminId } = useGuideOwner();
  const open = useUiOverlayStore((state) => state.settingsEditor);
  // Makes the props of one editor. With `settingsEditor` at "sms", `isOpen` is true for the "sms"
  // sheet alone, and with null it is false for all of them.
  const editor = (key: SettingsEditor) => ({
    isOpen: open === key,
    // Reads the store at the time of the call, because `open` belongs to the render that made this
    // callback and may be out of date by then.
    onClose: () => {
      const { settingsEditor, setSettingsEditor } = useUiOverlayStore.getState();
      // A save may end after the user has closed this editor and opened another, which must then stay open.
      if (settingsEditor === key) setSettingsEditor(null);
    },
  });
  return (
    <Fragment key={`${businessId}:${adminId}`}>
      <BusinessIdentitySheet {...editor("identity")} />
      <CardToCardSheet {...editor("payment_card")} />
      <ShippingOriginSheet {...editor("shipping_origin")} />
      <SmsSettingsSheet {...editor("sms")} />
      <CurrencySheet {...editor("currency")} />
      <RatesSheet {...editor("rates")} />
      <ManufacturerInventorySettingsSheet {...editor("manufacturer_inventory")} />
    </Fragment>
  );
}
