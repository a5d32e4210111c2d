import { useNavigation } from "expo-router";
import { usePreventRemove } from "expo-router/react-navigation";
import { useEffect, useRef, useState } from "react";
import { leavesTheBusiness } from "@/core/navigation/landing";
import { ConfirmDialog } from "@/ui/confirm-dialog";

type StudioExitGuardOptions = {
  /** The screen holds work that would be lost. */
  dirty: boolean;
  /** An order is on its way to the server. */
  processing: boolean;
  onDiscard: () => void;
};

/** Asks before a studio screen with unfinished work closes, whichever way the user leaves it. */
export function useStudioExitGuard({ dirty, processing, onDiscard }: StudioExitGuardOptions) {
  const navigation = useNavigation();
  const leave = useRef<(() => void) | null>(null);
  const [isAsking, setIsAsking] = useState(false);
  const [isDiscarded, setIsDiscarded] = useState(false);

  const ask = (then: () => void) => {
    leave.current = then;
    setIsAsking(true);
  };
  usePreventRemove(dirty && !isDiscarded, ({ data: { action } }) => {
    // A step without a source would be taken for this screen's own.
    const carryOut = () => navigation.dispatch({ source: undefined, ...action });
    // A user who was signed out must not stay before work that nobody can save.
    if (leavesTheBusiness(action)) carryOut();
    else ask(carryOut);
  });
  useEffect(() => {
    if (!isDiscarded) return;
    // Only now is the guard off: before the drawing it would stop the same step again.
    leave.current?.();
    leave.current = null;
  }, [isDiscarded]);

  return {
    requestLeave: (then: () => void) => (dirty ? ask(then) : then()),
    dialog: (
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        title="از ساخت تصویر خارج می‌شوید؟"
        description={
          processing
            ? "پیش‌نویس و تغییرات ناتمام کنار گذاشته می‌شوند. اگر ساخت روی سرور شروع شده باشد، ادامه پیدا می‌کند و خروجی در پروژه‌های قبلی در دسترس است."
            : "پیش‌نویس و تغییرات ناتمام این صفحه کنار گذاشته می‌شوند."
        }
        confirmLabel="خروج"
        cancelLabel="ادامه ویرایش"
        confirmTone="danger"
        dismissible={false}
        onConfirm={() => {
          onDiscard();
          setIsDiscarded(true);
        }}
      />
    ),
  };
}
