import { useUiOverlayStore } from "@/core/navigation/ui-overlay-store";
import { useReferenceRates } from "@/money/live-prices";
import { useWasEver } from "@/ui/use-was-ever";
import { SettingsSheets } from "./settings-sheets";

/** Mounts the settings sheets when the first of them is opened. They stay mounted, to keep what is typed in them. */
export function SettingsOverlays() {
  const isWanted = useUiOverlayStore(
    ({ isSettingsOpen, isThemeOpen, isSkillsOpen, settingsEditor }) =>
      isSettingsOpen || isThemeOpen || isSkillsOpen || settingsEditor !== null,
  );
  // Loads the rates before the settings menu opens. They decide whether the menu has a row for rates, and if that row
  // appeared late, it would push the rows below it down.
  useReferenceRates();
  return useWasEver(isWanted) ? <SettingsSheets /> : null;
}
