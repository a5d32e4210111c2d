import { FontDisplay, loadAsync } from "expo-font";
import { useEffect, useState } from "react";
import { Platform } from "react-native";
import { logWarning } from "@/core/log";
import { appFonts } from "@/ui/theme/fonts";

/**
 * Browsers wait no longer than this for the fonts: they show a system font and replace it once ours has loaded. Phones
 * always wait, since they would keep the system font.
 */
const LONGEST_WAIT_MS = 1000;

let isOver = false;

// Requested as soon as this file runs, so that the fonts load while the app starts.
const arrival = loadAsync(
  Object.fromEntries(
    Object.entries(appFonts).map(([name, uri]) => [name, { uri, display: FontDisplay.SWAP }]),
  ),
).catch((error) => logWarning("Fonts are missing:", error));
const patience = new Promise((done) => Platform.OS === "web" && setTimeout(done, LONGEST_WAIT_MS));
const wait = Promise.race([arrival, patience]).then(() => {
  isOver = true;
});

/** Returns false while the screens have to wait for the fonts. */
export function useAppFonts(): boolean {
  const [, setIsOver] = useState(isOver);
  useEffect(() => {
    wait.then(() => setIsOver(true));
  }, []);
  return isOver;
}
