import { useRef, useState } from "react";
import { currentPathname, isTransactionalPathname } from "@/core/navigation/pathname";
import { forceFetchLatestOtaUpdate, reloadIntoFetchedOtaUpdate } from "@/core/reports/updates";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";

const RESTART_PAUSE_MS = 700;

const OUTCOMES = {
  unavailable: {
    type: "info",
    text1: "به‌روزرسانی برنامه",
    text2: "به‌روزرسانی OTA در این نسخه یا محیط فعال نیست.",
  },
  current: {
    type: "success",
    text1: "برنامه به‌روز است",
    text2: "همین حالا آخرین نسخه سازگار را دارید.",
  },
  downloaded: {
    type: "success",
    text1: "نسخه جدید دریافت شد",
    text2: "برنامه برای اعمال به‌روزرسانی راه‌اندازی مجدد می‌شود.",
  },
} as const;

/** Lets the user check for an update of the app. Closing the sheet does not stop the check. */
export function useUpdateCheck() {
  const [isChecking, setIsChecking] = useState(false);
  const isRunning = useRef(false);

  const check = async () => {
    if (isRunning.current) return;
    isRunning.current = true;
    setIsChecking(true);
    haptic.selection();
    try {
      const outcome = await forceFetchLatestOtaUpdate();
      Toast.show(OUTCOMES[outcome]);
      if (outcome === "downloaded") setTimeout(restartUnlessBusy, RESTART_PAUSE_MS);
    } catch {
      Toast.show({
        type: "error",
        text1: "به‌روزرسانی انجام نشد",
        text2: "اتصال اینترنت را بررسی کنید و دوباره تلاش کنید.",
      });
    } finally {
      isRunning.current = false;
      setIsChecking(false);
    }
  };
  return { check, isChecking };
}

/** Restarts the app to apply the update. During a sale or the like, the update waits for the next start instead. */
function restartUnlessBusy() {
  if (!isTransactionalPathname(currentPathname())) void reloadIntoFetchedOtaUpdate();
}
