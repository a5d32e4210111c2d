import { createContext, useContext, useEffect, useEffectEvent, useRef, useState } from "react";
import { useWindowDimensions, View } from "react-native";
import { AlertLine } from "@/ui/alert-line";
import type { KeyboardAwareScrollViewRef } from "@/ui/keyboard";

const FormAlerts = createContext<Set<View> | null>(null);
export const FormAlertsProvider = FormAlerts.Provider;

/**
 * An error in a form. Inside a `FormAlertsProvider`, pressing the submit button scrolls to the form's first error,
 * unless that error is already in sight.
 */
export function FormAlert({ text }: { text: string }) {
  const alerts = useContext(FormAlerts);
  const line = useRef<View>(null);
  useEffect(() => {
    const view = line.current;
    if (!alerts || !view) return;
    alerts.add(view);
    return () => void alerts.delete(view);
  }, [alerts]);
  return (
    <View ref={line} collapsable={false}>
      <AlertLine text={text} />
    </View>
  );
}

/**
 * An alert within this many points of the window's top or bottom counts as hidden. Scrolling to an alert leaves this
 * much space above it, for its field.
 */
const FIELD_ROOM = 140;

const topOf = (view: View) =>
  new Promise<number>((resolve) => view.measureInWindow((_, top) => resolve(top)));

/** For forms whose submit button stays visible while the fields scroll. `reveal` scrolls to the first alert. */
export function useFormAlerts() {
  const [alerts] = useState(() => new Set<View>());
  const scroller = useRef<KeyboardAwareScrollViewRef>(null);
  const content = useRef<View>(null);
  const { height } = useWindowDimensions();
  const [tries, setTries] = useState(0);

  const scrollToFirst = useEffectEvent(async () => {
    if (!content.current || alerts.size === 0) return;
    const [contentTop, ...tops] = await Promise.all([content.current, ...alerts].map(topOf));
    const first = Math.min(...tops);
    if (first > FIELD_ROOM && first < height - FIELD_ROOM) return;
    scroller.current?.scrollTo({ y: Math.max(0, first - contentTop - FIELD_ROOM), animated: true });
  });
  useEffect(() => {
    if (tries > 0) void scrollToFirst();
  }, [tries]);

  return { alerts, scroller, content, reveal: () => setTries((count) => count + 1) };
}
