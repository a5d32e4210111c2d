import { QueryClientProvider } from "@tanstack/react-query";
import { renderHook } from "@testing-library/react";
import type { PropsWithChildren } from "react";
import { queryClient } from "@/core/query-client";

export const InApp = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

/** A hook as a screen holds it, with the app's own cache; `current` is what the screen sees now. */
export const mountHook = <T,>(hook: () => T) => renderHook(hook, { wrapper: InApp }).result;
