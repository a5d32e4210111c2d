/*
 * Stacks the capture screens behind their folder's gate. The swipe back works only on the first,
 * so a stray drag cannot leave the later ones.
 */
import { Stack } from "expo-router";
import { GatedStack } from "@/shell/folder-stack";

/**
 * Puts the first screen under a later one opened directly.
 */
export const unstable_settings = { initialRouteName: "index" };

export default function CaptureLayout() {
  return (
    <GatedStack folder="capture" animation="slide_from_right">
      <Stack.Screen name="index" options={{ title: "عکس از قفسه‌ها" }} />
      <Stack.Screen name="camera" options={{ title: "دوربین", gestureEnabled: false }} />
      <Stack.Screen name="result" options={{ title: "کالاهای تو", gestureEnabled: false }} />
      <Stack.Screen name="publish" options={{ title: "انتشار", gestureEnabled: false }} />
    </GatedStack>
  );
}
