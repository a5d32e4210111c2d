import { useEffect, useRef, useState } from "react";
import { AccessibilityInfo } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { createScanGate, type ScanGate } from "@/domain/catalog/scan-gate";
import {
  barcodeLookupCandidates,
  classifyCameraRead,
  isCertainlyBarcode,
  looksLikeTypedCode,
} from "@/domain/catalog/scanned-code";
import type { CameraRead } from "@/media/scan/use-camera-reads";
import { feedback } from "@/media/sound/sound";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { findVariantsByCode, variantWithCode } from "../variant-lookup";
import type { VariantSearchHit } from "../variant-search";
import type { ProductPickerRequestScope } from "./request-scope";

/** How long an unknown code is shown: long enough to read it and to decide whether to create a product for it. */
const PREVIEW_MS = 6000;

type PickerScannerOptions = {
  /** Whether to ignore camera reads, because a sheet covers the camera or the picker is closed. */
  isBlocked: boolean;
  scope: ProductPickerRequestScope;
  isCurrent: (scope: ProductPickerRequestScope) => boolean;
  onFound: (variant: VariantSearchHit, typedCode: string | null) => void;
};

/**
 * Looks up scanned and typed codes. While a code stays in front of the camera, it is looked up only once, although the
 * camera reads it again and again.
 */
export function usePickerScanner({ isBlocked, scope, isCurrent, onFound }: PickerScannerOptions) {
  const gate = useRef<ScanGate>(undefined);
  const scans = useRef(0);
  const [unknownCode, setUnknownCode] = useState<string | null>(null);
  const [flashKey, setFlashKey] = useState(0);
  const [awaited, setAwaited] = useState(0);

  useEffect(() => {
    if (unknownCode === null) return;
    const timer = setTimeout(() => setUnknownCode(null), PREVIEW_MS);
    return () => clearTimeout(timer);
  }, [unknownCode]);

  const lookUp = async (code: string, isTyped = false) => {
    setAwaited((count) => count + 1);
    scans.current += 1;
    const scan = scans.current;
    // Whether to report an unknown code or an error: for a camera scan, only if no other code has been looked up since;
    // for a typed code, always, because a hand scanner often enters the next code before the reply arrives.
    const isAwaited = () => isTyped || scan === scans.current;
    const candidates = barcodeLookupCandidates(code);
    // Typed text such as "A52s" is not reported as an unknown code, because it may be part of a product's name. The
    // product list then shows the matches.
    const isSurelyCode = !isTyped || isCertainlyBarcode(code);
    try {
      const hits = await findVariantsByCode(candidates, scope.branchId);
      if (!isCurrent(scope)) return;
      const match = variantWithCode(hits, candidates);
      if (match) {
        feedback.captured();
        setFlashKey((key) => key + 1);
        onFound(match, isTyped ? code : null);
      } else if (isAwaited() && isSurelyCode) {
        haptic.warning();
        AccessibilityInfo.announceForAccessibility("بارکد ثبت نشده — کالایی پیدا نشد");
        setUnknownCode(code);
      }
    } catch (error) {
      if (!isCurrent(scope) || !isAwaited()) return;
      haptic.error();
      setUnknownCode(null);
      Toast.show({ type: "error", text1: "خطا در اسکن", text2: getUserFacingErrorMessage(error) });
    } finally {
      setAwaited((count) => count - 1);
    }
  };

  return {
    unknownCode,
    hideUnknown: () => setUnknownCode(null),
    flash: flashKey > 0 ? { key: flashKey, tone: "success" as const } : null,
    isBusy: awaited > 0,
    /** Takes text that the user or a hand scanner entered. If it looks like a code, looks it up and returns true. */
    takeTyped(text: string): boolean {
      if (!looksLikeTypedCode(text)) return false;
      void lookUp(text, true);
      return true;
    },
    takeRead(read: CameraRead) {
      const classified = classifyCameraRead(read);
      if (isBlocked || !classified) return;
      gate.current ??= createScanGate();
      const { accepted } = gate.current.sight({ ...classified, at: Date.now() });
      if (accepted !== null) void lookUp(accepted);
    },
  };
}
