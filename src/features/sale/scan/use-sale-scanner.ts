/*
 * Keeps one scanner object per mounted component: creates it from the first render's options,
 * starts it on mount and returns its state and actions together.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useLayoutEffect, useState } from "react";
import { AccessibilityInfo } from "react-native";
import { useStore } from "zustand";
import { feedback } from "@/media/sound/sound";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { lookupCode } from "./lookup-code";
import { createSaleScanner, type SaleScannerOptions, type ScanSignals } from "./scanner";

const signals: ScanSignals = {
  haptic,
  captured: feedback.captured,
  announce: (text) => AccessibilityInfo.announceForAccessibility(text),
  toast: Toast.show,
};

/** The scanner of the sale's products step. */
export function useSaleScanner(options: SaleScannerOptions) {
  const cache = useQueryClient();
  const [scanner] = useState(() =>
    createSaleScanner(options, (code, branchId) => lookupCode(cache, code, branchId), signals),
  );
  // Runs after every render because it has no dependency list; the scanner was made with the first
  // options and would otherwise keep using those.
  useLayoutEffect(() => scanner.update(options));
  useEffect(() => scanner.start(), [scanner]);
  return { ...useStore(scanner.state), ...scanner.actions };
}
