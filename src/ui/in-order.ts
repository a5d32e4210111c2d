import { createElement, Fragment, type ReactNode } from "react";

/** Draws pieces that have no identity but their place. */
export const inOrder = <T>(pieces: readonly T[], draw: (piece: T, place: number) => ReactNode) =>
  createElement(Fragment, null, ...pieces.map(draw));
