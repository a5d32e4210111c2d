import { HomeOverlays } from "@/features/home/home-overlays";
import { SettingsOverlays } from "@/features/settings/settings-overlays";

/** The sheets that lie above whatever screen is showing; each joins with the feature that owns it. */
export function AppOverlays() {
  return (
    <>
      <SettingsOverlays />
      <HomeOverlays />
    </>
  );
}
