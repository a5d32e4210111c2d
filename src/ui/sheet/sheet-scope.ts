import { createContext, type ReactNode } from "react";

/**
 * Wraps the content of a sheet in the contexts that it needs. Sheets render at the root of the app, out of reach of all
 * other contexts around the component that opens them.
 */
export const SheetScope = createContext<(content: ReactNode) => ReactNode>((content) => content);
