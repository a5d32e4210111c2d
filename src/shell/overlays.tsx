import { useEffect } from "react";
import { useUiOverlayStore } from "@/core/navigation/ui-overlay-store";
import { useChatWebSocketConnection } from "@/features/assistant/connection/use-chat-web-socket-connection";
import { HomeOverlays } from "@/features/home/home-overlays";
import { SandboxInfoSheet } from "@/features/sandbox/info-sheet";
import { SettingsOverlays } from "@/features/settings/settings-overlays";
import { audioSession } from "@/media/sound/audio-session";

/**
 * The sheets that lie above whatever screen is showing; each joins with the feature that owns it. The assistant and
 * the sounds begin here too: nobody hears of them before the first screen stands.
 */
export function AppOverlays() {
  useChatWebSocketConnection();
  useEffect(() => {
    audioSession.init().catch(() => {});
  }, []);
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
