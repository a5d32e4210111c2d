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

/** Mounts a hook inside the providers that a screen needs to show toasts. */
export const mountHookWithToasts = <T,>(hook: () => T) => renderHook(hook, { wrapper: WithToasts });
