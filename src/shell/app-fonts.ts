import { FontDisplay, loadAsync } from "expo-font";
import { useEffect, useState } from "react";
import { Platform } from "react-native";
import { logWarning } from "@/core/log";
import { appFonts } from "@/ui/theme/fonts";

/** The system's font is there: a browser changes it as soon as ours has come. A phone would keep it. */
const LONGEST_WAIT_MS = 1000;

let isOver = false;

// Asked for as soon as this file runs: they travel while the app gets ready to draw.
const arrival = loadAsync(
  Object.fromEntries(
    Object.entries(appFonts).map(([name, uri]) => [name, { uri, display: FontDisplay.SWAP }]),
  ),
).catch((error) => logWarning("Fonts are missing:", error));
const patience = new Promise((done) => Platform.OS === "web" && setTimeout(done, LONGEST_WAIT_MS));
const wait = Promise.race([arrival, patience]).then(() => {
  isOver = true;
});

/** Whether the screens need not wait for the fonts any longer. */
export function useAppFonts(): boolean {
  const [, setIsOver] = useState(isOver);
  useEffect(() => {
    wait.then(() => setIsOver(true));
  }, []);
  return isOver;
}
