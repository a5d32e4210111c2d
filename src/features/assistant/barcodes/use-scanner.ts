import { Camera } from "expo-camera";
import { useEffect, useRef, useState } from "react";
import { permissionDeniedText } from "@/ui/phone-settings";
import { FAST_OVERLAY_TIMING } from "@/ui/theme/motion";
import { Toast } from "@/ui/toast";
import { chooseLens, type LensPreset } from "./lens-presets";

const FOCUS_MS = 260;
const NO_ANSWER = { granted: false, canAskAgain: true };

export type ScannedCode = { data: string; type: string };

/**
 * The state of a barcode scanner, which reads one code each time it is opened. Zoom, lens and torch are kept for the
 * next time, but closing the scanner without a scan turns the torch off.
 */
export function useScanner(onBarcodeScanned: (value: string, type: string) => void) {
  const [isOpen, setIsOpen] = useState(false);
  const [torch, setTorch] = useState(false);
  const [zoom, setZoom] = useState(0);
  const [lenses, setLenses] = useState<string[]>([]);
  const [lens, setLens] = useState<string>();
  const [autofocus, setAutofocus] = useState<"on" | "off">("off");
  // Set to false after the first code, because the camera keeps reporting the code until the scanner has closed.
  const isArmed = useRef(false);
  const focusTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(focusTimer.current), []);

  /** On iPhones, focuses once ("on"), then returns to continuous autofocus ("off"). No effect on Android. */
  const focus = () => {
    clearTimeout(focusTimer.current);
    setAutofocus("on");
    focusTimer.current = setTimeout(() => setAutofocus("off"), FOCUS_MS);
  };

  const open = async () => {
    const access = await Camera.requestCameraPermissionsAsync().catch(() => NO_ANSWER);
    if (!access.granted) {
      Toast.show({
        type: "error",
        text1: "خطا",
        text2: permissionDeniedText("دسترسی به دوربین لازم است", access),
      });
      return;
    }
    isArmed.current = true;
    setIsOpen(true);
    focus();
  };

  const close = () => {
    isArmed.current = false;
    clearTimeout(focusTimer.current);
    setTorch(false);
    setIsOpen(false);
  };

  const read = ({ data, type }: ScannedCode) => {
    if (!isArmed.current) return;
    isArmed.current = false;
    onBarcodeScanned(data, type);
    setTimeout(() => setIsOpen(false), FAST_OVERLAY_TIMING.exit);
  };

  const takeLenses = (reported: unknown) => {
    const found = Array.isArray(reported) ? reported.filter((name) => typeof name === "string") : [];
    setLenses(found);
    setLens((current) => chooseLens(found, current));
  };

  const choosePreset = (preset: LensPreset) => {
    setZoom(preset.zoom);
    setLens(preset.lens);
    focus();
  };

  return {
    isOpen,
    torch,
    zoom,
    lenses,
    lens,
    autofocus,
    open,
    close,
    read,
    focus,
    takeLenses,
    choosePreset,
    toggleTorch: () => setTorch((on) => !on),
  };
}

export type Scanner = ReturnType<typeof useScanner>;
