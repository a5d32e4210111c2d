import { KeyboardProvider } from "react-native-keyboard-controller";
import { ReducedMotionConfig, ReduceMotion } from "react-native-reanimated";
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
