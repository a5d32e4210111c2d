import { Stack } from "expo-router";
import { routeGate } from "@/shell/route-gate";
import { useTheme } from "@/ui/theme/use-theme";

const screenLayout = routeGate("capture");

export const unstable_settings = { initialRouteName: "index" };

export default function CaptureLayout() {
  const { colors } = useTheme();
  return (
    <Stack
      screenLayout={screenLayout}
      screenOptions={{
        headerShown: false,
        contentStyle: { backgroundColor: colors.background },
        animation: "slide_from_right",
      }}
    >
      <Stack.Screen name="index" options={{ title: "عکس از قفسه‌ها" }} />
      <Stack.Screen name="camera" options={{ title: "دوربین", gestureEnabled: false }} />
      <Stack.Screen name="result" options={{ title: "کالاهای تو", gestureEnabled: false }} />
      <Stack.Screen name="publish" options={{ title: "انتشار", gestureEnabled: false }} />
    </Stack>
  );
}
