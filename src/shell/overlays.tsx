import { useUiOverlayStore } from "@/core/navigation/ui-overlay-store";
import { HomeOverlays } from "@/features/home/home-overlays";
import { SandboxInfoSheet } from "@/features/sandbox/info-sheet";
import { SettingsOverlays } from "@/features/settings/settings-overlays";

/** The sheets that lie above whatever screen is showing; each joins with the feature that owns it. */
export function AppOverlays() {
  return (
    <>
      <SettingsOverlays />
      <HomeOverlays />
      <SandboxInfo />
    </>
  );
}

function SandboxInfo() {
  const { isSandboxInfoOpen, setSandboxInfoOpen } = useUiOverlayStore();
  return <SandboxInfoSheet isOpen={isSandboxInfoOpen} onClose={() => setSandboxInfoOpen(false)} />;
}
