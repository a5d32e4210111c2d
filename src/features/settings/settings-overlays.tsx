import { useState } from "react";
import { useUiOverlayStore } from "@/core/navigation/ui-overlay-store";
import { useReferenceRates } from "@/money/live-prices";
import { SettingsSheets } from "./settings-sheets";

/** The settings sheets, from the moment when the first of them is asked for; then they keep what is typed in them. */
export function SettingsOverlays() {
  const isWanted = useUiOverlayStore(
    ({ isSettingsOpen, isThemeOpen, isSkillsOpen, settingsEditor }) =>
      isSettingsOpen || isThemeOpen || isSkillsOpen || settingsEditor !== null,
  );
  const [wasWanted, setWasWanted] = useState(false);
  // A row of the menu depends on them: coming late, it would push the others down.
  useReferenceRates();
  if (isWanted && !wasWanted) setWasWanted(true);
  return wasWanted ? <SettingsSheets /> : null;
}
