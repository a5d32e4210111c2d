import { useEffect, useEffectEvent, useLayoutEffect, useRef } from "react";

type Layer = { element: HTMLElement; onBack: () => void };

/** The open sheets, dialogs and select lists; the last one is on top. */
const layers: Layer[] = [];
/**
 * Handlers of screens that take over the browser's back button: to return to their previous step, or to ask about
 * unsaved changes. Only the last one is called.
 */
const backHandlers: (() => void)[] = [];

function coverWhatLiesBelow(windows: HTMLCollection) {
  const front = layers.at(-1)?.element;
  let isBelow = front !== undefined;
  for (const one of windows) {
    if (one === front) isBelow = false;
    one.toggleAttribute("inert", isBelow);
  }
}

/**
 * Must be the first element in the portal of a sheet, dialog or select list. While the portal is open, the keyboard
 * cannot focus anything below it, and Escape and the browser's back button call `onBack`, so that they close it like
 * the back button on Android.
 */
export function InFront({ isOpen, onBack }: { isOpen: boolean; onBack: () => void }) {
  const place = useRef<HTMLDivElement>(null);
  const goBack = useEffectEvent(onBack);
  // A layout effect, so that a page opened from a sheet is no longer inert when its first field takes the focus.
  useLayoutEffect(() => {
    const element = place.current?.parentElement;
    const windows = element?.parentElement?.children;
    if (!isOpen || !windows) return;
    const layer = { element, onBack: () => goBack() };
    const opener = document.activeElement;
    layers.push(layer);
    coverWhatLiesBelow(windows);
    return () => {
      layers.splice(layers.indexOf(layer), 1);
      coverWhatLiesBelow(windows);
      // In a microtask, since React restores the previous focus at the end of this commit.
      queueMicrotask(() => {
        const focused = document.activeElement;
        const isFocusFree = !focused || focused === document.body || element.contains(focused);
        if (isFocusFree && opener instanceof HTMLElement) opener.focus({ preventScroll: true });
      });
    };
  }, [isOpen]);
  return <div ref={place} hidden />;
}

/**
 * Lets a screen handle the browser's back button while `isTaken` is true. Needed because that button bypasses the
 * router's guards and `BackHandler`.
 */
export function useBrowserBack(isTaken: boolean, onBack: () => void) {
  const goBack = useEffectEvent(onBack);
  useEffect(() => {
    if (!isTaken) return;
    const wayBack = () => goBack();
    backHandlers.push(wayBack);
    return () => {
      backHandlers.splice(backHandlers.indexOf(wayBack), 1);
    };
  }, [isTaken]);
}

// While a React Native `Modal` is open, it handles Escape on the document and stops the event before it gets here.
globalThis.addEventListener?.("keyup", ({ key }) => {
  if (key === "Escape") layers.at(-1)?.onBack();
});

globalThis.navigation?.addEventListener("navigate", (event) => {
  if (event.navigationType !== "traverse" || !event.userInitiated || !event.cancelable) return;
  const isCovered = layers.length > 0 || document.querySelector('[role="dialog"][aria-modal="true"]');
  const wayBack = backHandlers.at(-1);
  if (!isCovered && !wayBack) return;
  event.preventDefault();
  if (isCovered) document.dispatchEvent(new KeyboardEvent("keyup", { key: "Escape", bubbles: true }));
  else wayBack?.();
});
