import { renderHook } from "@testing-library/react";
import { HeroUINativeProvider } from "heroui-native";
import type { PropsWithChildren } from "react";
import { SafeAreaProvider } from "react-native-safe-area-context";
import { InApp } from "./mount-hook";

const WithToasts = ({ children }: PropsWithChildren) => (
  <SafeAreaProvider>
    <HeroUINativeProvider config={{ devInfo: { stylingPrinciples: false } }}>
      <InApp>{children}</InApp>
    </HeroUINativeProvider>
  </SafeAreaProvider>
);

/** A hook that shows toasts, as a screen holds it. */
export const mountHookWithToasts = <T,>(hook: () => T) => renderHook(hook, { wrapper: WithToasts });
