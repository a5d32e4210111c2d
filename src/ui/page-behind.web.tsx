import type { ReactNode } from "react";

/** Does nothing in a browser, where `InFront` makes the page inert. */
export const PageBehind = ({ children }: { children: ReactNode }) => children;

export const FirstFocus = () => null;
