import type { ReactNode } from "react";

/** `InFront` covers the page already. */
export const PageBehind = ({ children }: { children: ReactNode }) => children;

export const FirstFocus = () => null;
