import { type Href, useIsFocused, useNavigation } from "expo-router";
import { usePreventRemove } from "expo-router/react-navigation";
import { type ComponentProps, useCallback, useEffect, useRef, useState } from "react";
import { Keyboard } from "react-native";
import { leavesTheBusiness } from "@/core/navigation/landing";
import { ConfirmDialog } from "../confirm-dialog";
import { useBrowserBack } from "../in-front";
import { useSafeBack } from "../use-safe-back";

type Question = ComponentProps<typeof ConfirmDialog>;

type FormExitOptions = {
  isUnsaved: boolean;
  /** Nobody leaves in the middle of this. */
  isBusy?: boolean;
  /** A draft outlives the phone's way back, which then asks nothing. */
  keepsDraft?: boolean;
  words?: Partial<Pick<Question, "title" | "description" | "confirmLabel" | "cancelLabel" | "dismissible">>;
  /** The user gives the work up. */
  onDiscard?: () => unknown;
  /** Where the close button leads, if not simply back. */
  onClose?: () => void;
  /** Where to when nothing lies below the form; home when left out. */
  fallback?: Href;
};

export type FormExit = ReturnType<typeof useFormExit>;

/** The ways out of a form: its close button, the phone's way back, and the end after a save. Asks about unsaved work. */
export function useFormExit(form: FormExitOptions) {
  const { isUnsaved, isBusy = false, keepsDraft = false, words, onDiscard, fallback } = form;
  const navigation = useNavigation();
  const isFocused = useIsFocused();
  const goBack = useSafeBack(fallback);
  const wayOut = useRef<(() => void) | null>(null);
  const [isAsking, setIsAsking] = useState(false);
  const [isLeaving, setIsLeaving] = useState(false);

  const ask = (then: () => void) => {
    wayOut.current = then;
    setIsAsking(true);
  };
  const isGuarded = isBusy || (isUnsaved && !keepsDraft);
  const stop: GuardProps["onStop"] = ({ data: { action } }) => {
    // A step without a source would be taken for this screen's own.
    const carryOut = () => navigation.dispatch({ source: undefined, ...action });
    // A user who was signed out must not stay before a form that nobody can save.
    if (leavesTheBusiness(action)) carryOut();
    else if (!isBusy) ask(carryOut);
  };

  const close = () => {
    if (isBusy) return;
    Keyboard.dismiss();
    const leave = form.onClose ?? goBack;
    if (isUnsaved) ask(leave);
    else leave();
  };
  useBrowserBack(isGuarded && !isLeaving && isFocused, close);

  useEffect(() => {
    // Only now is the guard off: before the drawing it would stop the same step again.
    if (!isLeaving || !isFocused) return;
    wayOut.current?.();
    wayOut.current = null;
  }, [isLeaving, isFocused]);

  return {
    close,
    /** Leaves the saved form, once it is in front: another screen may have been opened over it meanwhile. */
    finish: useCallback(
      (then: () => void = goBack) => {
        wayOut.current = then;
        setIsLeaving(true);
      },
      [goBack],
    ),
    question: (
      <>
        {isGuarded && !isLeaving ? <Guard onStop={stop} /> : null}
        <ConfirmDialog
          open={isAsking}
          onOpenChange={setIsAsking}
          title="خروج از صفحه"
          description="آیا می‌خواهید بدون ذخیره خارج شوید؟ تغییرات شما از بین خواهد رفت."
          {...words}
          confirmTone="danger"
          onConfirm={() => {
            onDiscard?.();
            setIsLeaving(true);
          }}
        />
      </>
    ),
  };
}

type GuardProps = { onStop: Parameters<typeof usePreventRemove>[1] };

/** Apart from the form, which the router would otherwise draw a second time whenever it opens. */
function Guard({ onStop }: GuardProps) {
  usePreventRemove(true, onStop);
  return null;
}
