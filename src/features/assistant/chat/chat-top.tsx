import { useQueryClient } from "@tanstack/react-query";
import { router } from "expo-router";
import { useState } from "react";
import { useSetupChatId, useSetupGate } from "@/core/access/setup-mode-store";
import { useAuthStore } from "@/core/session/auth-store";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { ChatHistoryDrawer } from "../conversations/history-drawer";
import { skipGoalChat } from "../goals/skip-goal-chat";
import { ChatHeader } from "./chat-header";
import { SetupAccountSheet } from "./setup-account-sheet";

type ChatTopProps = {
  /** The route's parameter: "new" for a chat that does not exist yet. */
  chatId: string;
  title?: string | null;
  isOffline: boolean;
  onReconnect: () => void;
};

/** The header of a chat, with the drawer, the sheet and the dialog that its buttons open. */
export function ChatTop({ chatId, title, ...connection }: ChatTopProps) {
  const isSetup = useSetupGate() === "setup";
  const setupChatId = useSetupChatId();
  const shared = { title: title || undefined, ...connection };
  return isSetup && chatId === setupChatId ? (
    <SetupTop chatId={chatId} {...shared} />
  ) : (
    <UsualTop chatId={chatId} {...shared} />
  );
}

type TopProps = Omit<ChatTopProps, "title"> & { title?: string };

function UsualTop({ chatId, ...header }: TopProps) {
  const userId = useAuthStore(({ user }) => (user ? String(user.id) : null));
  const [isHistoryOpen, setIsHistoryOpen] = useState(false);
  return (
    <>
      <ChatHeader
        {...header}
        onOpenHistory={() => setIsHistoryOpen(true)}
        onNewChat={() => router.dismissTo("/(tabs)/assistant")}
      />
      <ChatHistoryDrawer
        open={isHistoryOpen}
        onClose={() => setIsHistoryOpen(false)}
        userId={userId}
        currentChatId={chatId}
      />
    </>
  );
}

/** The header of the chat that sets up a shop. Other chats cannot be opened until the setup is finished or skipped. */
function SetupTop({ chatId, ...header }: TopProps) {
  const queryClient = useQueryClient();
  const [isSkipping, setIsSkipping] = useState(false);
  const [isAccountOpen, setIsAccountOpen] = useState(false);
  return (
    <>
      <ChatHeader
        {...header}
        onOpenAccount={() => setIsAccountOpen(true)}
        onSkipSetup={() => setIsSkipping(true)}
      />
      <ConfirmDialog
        open={isSkipping}
        onOpenChange={setIsSkipping}
        title="از آماده‌سازی فروشگاه می‌گذرید؟"
        description="قدم‌های مانده کنار گذاشته می‌شوند."
        confirmLabel="رد کردن"
        cancelLabel="انصراف"
        onConfirm={() => void skipGoalChat(queryClient, Number(chatId))}
      />
      <SetupAccountSheet isOpen={isAccountOpen} onOpenChange={setIsAccountOpen} />
    </>
  );
}
