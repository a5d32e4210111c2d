import { createElement, Fragment, type ReactNode } from "react";

/** Renders items that are identified only by their position, without needing a `key` for each. */
export const inOrder = <T>(pieces: readonly T[], draw: (piece: T, place: number) => ReactNode) =>
  createElement(Fragment, null, ...pieces.map(draw));
