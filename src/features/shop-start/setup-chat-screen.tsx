/*
 * Shows a loading screen while the setup chat is opened, then replaces itself with that chat. The
 * setup gate decides: "setup" opens the chat, "open" goes to the dashboard, and any other value
 * leaves the loading screen up. If opening fails, the user gets a screen with a retry, or one
 * without it if another admin holds the chat.
 */
import { router } from "expo-router";
import { useCallback, useEffect, useRef, useState } from "react";
import { useSetupGate, useSetupModeStore } from "@/core/access/setup-mode-store";
import { getUserFacingErrorMessage } from "@/core/errors";
import { codeOf } from "@/core/http/reply";
import { useBusinessStore } from "@/core/session/business-store";
import { goalChatApi } from "@/features/assistant/goals/api";
import { useGoalChatStore } from "@/features/assistant/goals/goal-chat-store";
import { signOut } from "@/features/sign-in/sign-out";
import { AppLoadingScreen } from "@/ui/app-loading-screen";
import { NoAccessScreen } from "@/ui/no-access-screen";
import { useIsMounted } from "@/ui/use-is-mounted";

/**
 * `isOfAnother` selects the screen without a retry.
 */
type Failure = { message: string; isOfAnother: boolean };

/** Opens the chat in which a new shop is set up. */
export function SetupChatScreen() {
  const gate = useSetupGate();
  const { failure, open } = useSetupChat();

  useEffect(() => {
    if (gate === "setup") void open();
    if (gate === "open") router.replace("/(tabs)/dashboard");
  }, [gate, open]);

  if (!failure) return <AppLoadingScreen label="در حال آماده‌سازی فروشگاه…" />;
  return failure.isOfAnother ? (
    <SetupByAnother message={failure.message} />
  ) : (
    <NoAccessScreen
      title="مشکلی پیش آمد"
      message={failure.message}
      actionLabel="تلاش دوباره"
      onAction={open}
      secondaryLabel="تغییر کسب‌وکار"
      onSecondary={changeBusiness}
    />
  );
}

const changeBusiness = () => router.push("/onboarding/select-business");

function useSetupChat() {
  const [failure, setFailure] = useState<Failure | null>(null);
  // A ref, because it changes at once: a second call before the next render already sees it and
  // does not send another request.
  const isOpening = useRef(false);
  const isMounted = useIsMounted();

  const open = useCallback(async () => {
    // Cleared first, so that a retry brings back the loading screen.
    setFailure(null);
    // Read before the request, so the chat is stored under the business for which it was opened,
    // even if the user switches meanwhile.
    const businessId = useBusinessStore.getState().currentBusinessId;
    if (!businessId || isOpening.current) return;
    isOpening.current = true;
    try {
      const { chatId, snapshot } = await goalChatApi.open("store_setup");
      // Both stores are filled before the route changes, and also if this screen has been left, so
      // the opened chat is not lost.
      useSetupModeStore.getState().setChat(businessId, String(chatId));
      useGoalChatStore.getState().setSnapshot(snapshot);
      // The user may have left this screen, for example because the setup was finished meanwhile.
      if (isMounted()) router.replace(`/chat/${chatId}`);
    } catch (error) {
      setFailure({
        message: getUserFacingErrorMessage(error, "چت راه‌اندازی باز نشد. دوباره تلاش کن."),
        isOfAnother: codeOf(error) === "GOAL_CHAT_OF_ANOTHER_ADMIN",
      });
    } finally {
      // Reset after a failure as well; otherwise the retry button would do nothing.
      isOpening.current = false;
    }
  }, [isMounted]);

  return { failure, open };
}

/** Shown while a colleague is setting up the shop. Offers no retry, because that would not help. */
const SetupByAnother = ({ message }: { message: string }) => (
  <NoAccessScreen
    title="این فروشگاه در حال راه‌اندازی است"
    message={message}
    actionLabel="تغییر کسب‌وکار"
    onAction={changeBusiness}
    secondaryLabel="خروج از حساب"
    onSecondary={signOut}
  />
);
