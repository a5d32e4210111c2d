/*
 * Declares the stack of studio screens with their titles, and gives `flow` and `run/[runId]`
 * navigation options of their own.
 */
import { Stack } from "expo-router";
import { GatedStack } from "@/shell/folder-stack";
import { EDGE_SWIPE } from "@/ui/edge-swipe";

export default function StudioLayout() {
  // Each `name` is a route path relative to this folder and must change with its route file.
  // `run/[runId]` asks for no animation instead of the stack's slide.
  return (
    <GatedStack folder="studio" animation="slide_from_right">
      <Stack.Screen name="editor" options={{ title: "ویرایشگر استودیو" }} />
      <Stack.Screen name="flow" options={{ title: "ساخت تصویر", ...EDGE_SWIPE }} />
      <Stack.Screen name="samples" options={{ title: "نمونه‌ها" }} />
      <Stack.Screen name="runs" options={{ title: "ساخت‌های شما" }} />
      <Stack.Screen name="brand" options={{ title: "برند من" }} />
      <Stack.Screen name="batch/index" options={{ title: "ساخت گروهی" }} />
      <Stack.Screen name="batch/[batchId]" options={{ title: "ساخت گروهی" }} />
      <Stack.Screen name="run/[runId]" options={{ title: "ساخت تصویر", animation: "none" }} />
    </GatedStack>
  );
}
