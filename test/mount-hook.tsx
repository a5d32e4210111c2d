import { QueryClientProvider } from "@tanstack/react-query";
import { renderHook } from "@testing-library/react";
import type { PropsWithChildren } from "react";
import { queryClient } from "@/core/query-client";

export const InApp = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

/** Mounts a hook as a screen does, with the app's own query cache. `current` is always the hook's latest value. */
export const mountHook = <T,>(hook: () => T) => renderHook(hook, { wrapper: InApp }).result;
