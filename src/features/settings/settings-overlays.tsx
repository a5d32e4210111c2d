import { useUiOverlayStore } from "@/core/navigation/ui-overlay-store";
import { useReferenceRates } from "@/money/live-prices";
import { useWasEver } from "@/ui/use-was-ever";
import { SettingsSheets } from "./settings-sheets";

/** The settings sheets, from the moment when the first of them is asked for; then they keep what is typed in them. */
export function SettingsOverlays() {
  const isWanted = useUiOverlayStore(
    ({ isSettingsOpen, isThemeOpen, isSkillsOpen, settingsEditor }) =>
      isSettingsOpen || isThemeOpen || isSkillsOpen || settingsEditor !== null,
  );
  // A row of the menu depends on them: coming late, it would push the others down.
  useReferenceRates();
  return useWasEver(isWanted) ? <SettingsSheets /> : null;
}
