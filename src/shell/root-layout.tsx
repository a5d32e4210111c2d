import { ReducedMotionConfig, ReduceMotion } from "react-native-reanimated";
import { KeyboardProvider } from "@/ui/keyboard";
import { AppProvider } from "./app-provider";
import { RootLayoutNav } from "./root-stack";

export function RootLayout() {
  return (
    <KeyboardProvider>
      <ReducedMotionConfig mode={ReduceMotion.System} />
      <AppProvider>
        <RootLayoutNav />
      </AppProvider>
    </KeyboardProvider>
  );
}
