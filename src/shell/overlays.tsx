import { useEffect } from "react";
import { followSession } from "@/core/live/follow-session";
import { useUiOverlayStore } from "@/core/navigation/ui-overlay-store";
import { queryClient } from "@/core/query-client";
import { startVoiceSender } from "@/features/assistant/chat/voice-sender";
import { startChatRunSync } from "@/features/assistant/connection/run-sync";
import { HomeOverlays } from "@/features/home/home-overlays";
import { SandboxInfoSheet } from "@/features/sandbox/info-sheet";
import { SettingsOverlays } from "@/features/settings/settings-overlays";
import { audioSession } from "@/media/sound/audio-session";

/**
 * The sheets that any screen can open, grouped by feature. Also starts what is not needed before the first screen is
 * shown: the WebSocket connection, the background work of the chats and the audio session.
 */
export function AppOverlays() {
  useEffect(() => startChatRunSync(queryClient), []);
  useEffect(() => startVoiceSender(), []);
  useEffect(() => followSession(), []);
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
