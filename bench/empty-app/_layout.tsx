import "../theme.css";
import { useFonts } from "expo-font";
import { Stack } from "expo-router";
import { HeroUINativeProvider } from "heroui-native";
import { GestureHandlerRootView } from "react-native-gesture-handler";

export default function RootLayout() {
  const [ready] = useFonts({
    "IRANYekanX-Regular": require("vazirmatn/fonts/ttf/Vazirmatn-Regular.ttf"),
    "IRANYekanX-Medium": require("vazirmatn/fonts/ttf/Vazirmatn-Medium.ttf"),
    "IRANYekanX-Bold": require("vazirmatn/fonts/ttf/Vazirmatn-Bold.ttf"),
    "IRANYekanXFaNum-Regular": require("vazirmatn/misc/Farsi-Digits/fonts/ttf/Vazirmatn-FD-Regular.ttf"),
    "IRANYekanXFaNum-Medium": require("vazirmatn/misc/Farsi-Digits/fonts/ttf/Vazirmatn-FD-Medium.ttf"),
    "IRANYekanXFaNum-Bold": require("vazirmatn/misc/Farsi-Digits/fonts/ttf/Vazirmatn-FD-Bold.ttf"),
    SpaceMono: require("@expo-google-fonts/space-mono/400Regular/SpaceMono_400Regular.ttf"),
  });
  if (!ready) return null;
  return (
    <GestureHandlerRootView style={{ flex: 1 }}>
      <HeroUINativeProvider config={{ devInfo: { stylingPrinciples: false } }}>
        <Stack screenOptions={{ headerShown: false }} />
      </HeroUINativeProvider>
    </GestureHandlerRootView>
  );
}
