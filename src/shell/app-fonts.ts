import { loadAsync } from "expo-font";
import { useEffect, useState } from "react";
import { appFonts } from "@/ui/theme/fonts";

let areLoaded = false;
let failure: unknown;

// Asked for as soon as this file runs: they travel while the app gets ready to draw.
const arrival = loadAsync(appFonts).then(
  () => {
    areLoaded = true;
  },
  (error) => {
    failure = error;
  },
);

export function useAppFonts(): boolean {
  const [, setIsOver] = useState(areLoaded);
  useEffect(() => {
    arrival.then(() => setIsOver(true));
  }, []);
  if (failure) throw failure;
  return areLoaded;
}
