import { isAvailableAsync, shareAsync } from "expo-sharing";
import type { RefObject } from "react";
import type { View } from "react-native";
import { captureRef } from "react-native-view-shot";

/** Opens the share sheet with a picture of the view. Returns false if the phone cannot share files. */
export async function sharePicture(view: RefObject<View | null>, title: string): Promise<boolean> {
  const file = await captureRef(view, { format: "png", quality: 1, result: "tmpfile" });
  if (!(await isAvailableAsync())) return false;
  await shareAsync(file, { mimeType: "image/png", dialogTitle: title, UTI: "public.png" });
  return true;
}
