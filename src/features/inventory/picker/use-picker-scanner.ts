import { useEffect, useState } from "react";
import { AccessibilityInfo } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import {
  barcodeLookupCandidates,
  isCertainlyBarcode,
  looksLikeTypedCode,
} from "@/domain/catalog/scanned-code";
import { useCameraReads } from "@/media/scan/use-camera-reads";
import { feedback } from "@/media/sound/sound";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { findVariantsByCode, variantWithCode } from "../variant-lookup";
import type { VariantSearchHit } from "../variant-search";
import type { ProductPickerRequestScope } from "./request-scope";

/** How long an unknown code is shown: long enough to read it and to decide whether to create a product for it. */
const PREVIEW_MS = 6000;

type PickerScannerOptions = {
  /** Whether the camera is paused, because a sheet or the keyboard is open or the picker is closed. */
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
      } else if (isSurelyCode) {
        haptic.warning();
        AccessibilityInfo.announceForAccessibility("بارکد ثبت نشده — کالایی پیدا نشد");
        setUnknownCode(code);
      }
    } catch (error) {
      if (!isCurrent(scope)) return;
      haptic.error();
      setUnknownCode(null);
      Toast.show({ type: "error", text1: "خطا در اسکن", text2: getUserFacingErrorMessage(error) });
    } finally {
      setAwaited((count) => count - 1);
    }
  };

  const { takeRead } = useCameraReads({ isActive: !isBlocked, accept: "product", onScanned: lookUp });

  return {
    takeRead,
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
  };
}
