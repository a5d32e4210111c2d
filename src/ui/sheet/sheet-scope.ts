import { createContext, type ReactNode } from "react";

/**
 * A function that wraps the content of a sheet in context providers. Sheets render at the root of the app, outside the
 * providers around the component that opens them.
 */
export const SheetScope = createContext<(content: ReactNode) => ReactNode>((content) => content);
