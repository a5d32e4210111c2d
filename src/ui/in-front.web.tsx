import { useEffect, useEffectEvent, useLayoutEffect, useRef } from "react";

type Layer = { element: HTMLElement; onBack: () => void };

/** The open sheets and dialogs, the last in front. */
const layers: Layer[] = [];
/** Where the screen itself takes the way back: to its last step, or to its question. The last one counts. */
const waysBack: (() => void)[] = [];

function coverWhatLiesBelow(windows: HTMLCollection) {
  const front = layers.at(-1)?.element;
  let isBelow = front !== undefined;
  for (const one of windows) {
    if (one === front) isBelow = false;
    one.toggleAttribute("inert", isBelow);
  }
}

/**
 * Stands first in the portal of a sheet or dialog. While it is open, the keyboard reaches nothing below it, and Escape
 * and the browser's way back close it, as Android's does.
 */
export function InFront({ isOpen, onBack }: { isOpen: boolean; onBack: () => void }) {
  const place = useRef<HTMLDivElement>(null);
  const goBack = useEffectEvent(onBack);
  // In time for a page that opens from a sheet: its first field takes the focus only once nothing covers it.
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
      // React puts the focus back to where it was until then.
      queueMicrotask(() => {
        const focused = document.activeElement;
        const isFocusFree = !focused || focused === document.body || element.contains(focused);
        if (isFocusFree && opener instanceof HTMLElement) opener.focus({ preventScroll: true });
      });
    };
  }, [isOpen]);
  return <div ref={place} hidden />;
}

/** Takes the browser's way back, which knows neither the router's guards nor `BackHandler`. */
export function useBrowserBack(isTaken: boolean, onBack: () => void) {
  const goBack = useEffectEvent(onBack);
  useEffect(() => {
    if (!isTaken) return;
    const wayBack = () => goBack();
    waysBack.push(wayBack);
    return () => {
      waysBack.splice(waysBack.indexOf(wayBack), 1);
    };
  }, [isTaken]);
}

// A window of React Native (`Modal`) takes this key on the document, and lets it go no further.
globalThis.addEventListener?.("keyup", ({ key }) => {
  if (key === "Escape") layers.at(-1)?.onBack();
});

globalThis.navigation?.addEventListener("navigate", (event) => {
  if (event.navigationType !== "traverse" || !event.userInitiated || !event.cancelable) return;
  const isCovered = layers.length > 0 || document.querySelector('[role="dialog"][aria-modal="true"]');
  const wayBack = waysBack.at(-1);
  if (!isCovered && !wayBack) return;
  event.preventDefault();
  if (isCovered) document.dispatchEvent(new KeyboardEvent("keyup", { key: "Escape", bubbles: true }));
  else wayBack?.();
});
