import { createContext, type ReactNode } from "react";

/** Wraps the content of a sheet, which is drawn at the root of the app: no other context of its owner gets there. */
export const SheetScope = createContext<(content: ReactNode) => ReactNode>((content) => content);
