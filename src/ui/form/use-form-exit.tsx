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
  /** If true, the user cannot leave the form, for example because it is being saved. */
  isBusy?: boolean;
  /**
   * If true, the user can go back with the phone's back button or gesture without being asked, because the draft is
   * kept. The close button still asks.
   */
  keepsDraft?: boolean;
  words?: Partial<Pick<Question, "title" | "description" | "confirmLabel" | "cancelLabel" | "dismissible">>;
  /** Called when the user confirms that unsaved changes may be lost. */
  onDiscard?: () => unknown;
  /** Replaces going back as the action of the close button. */
  onClose?: () => void;
  /** Where to go if there is no screen to go back to. Defaults to the home screen. */
  fallback?: Href;
};

export type FormExit = ReturnType<typeof useFormExit>;

/**
 * Handles leaving a form: with its close button, with the phone's back button or gesture, and after a save. Asks before
 * unsaved changes are lost.
 */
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
    // If the action has no `source`, `dispatch` would add this screen as its source, and the router might then go back
    // from here instead of from the top screen.
    const carryOut = () => navigation.dispatch({ source: undefined, ...action });
    // After a sign-out or a business switch the form can no longer be saved, so the user must not be kept on it.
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
    // Leave in an effect, since the guard is only gone after a render. Until then, it would block the navigation again.
    if (!isLeaving || !isFocused) return;
    wayOut.current?.();
    wayOut.current = null;
  }, [isLeaving, isFocused]);

  return {
    close,
    /**
     * Leaves the form without asking, for example after a save. If another screen has been opened on top of the form
     * meanwhile, waits until the form is focused again.
     */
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

/** A separate component, since `usePreventRemove` would make the whole form render twice whenever it opens. */
function Guard({ onStop }: GuardProps) {
  usePreventRemove(true, onStop);
  return null;
}
