import * as Clipboard from "expo-clipboard";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";

export async function copyText(text: string, doneText: string) {
  await Clipboard.setStringAsync(text);
  haptic.success();
  Toast.show({ type: "success", text1: doneText });
}
