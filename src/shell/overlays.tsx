import { HomeOverlays } from "@/features/home/home-overlays";
import { OtaUpdatesOverlay } from "@/features/updates/ota-updates-overlay";

/** The sheets that lie above whatever screen is showing; each joins with the feature that owns it. */
export function AppOverlays() {
  return (
    <>
      <HomeOverlays />
      <OtaUpdatesOverlay />
    </>
  );
}
