import { useState } from "react";

/** Counts the openings of a sheet, from 1. Use the count as the form's `key`, so that each opening has a new form. */
export function useOpening(isOpen: boolean): number {
  const [last, setLast] = useState({ isOpen: false, opening: 0 });
  if (last.isOpen === isOpen) return last.opening;
  const opening = last.opening + (isOpen ? 1 : 0);
  setLast({ isOpen, opening });
  return opening;
}
