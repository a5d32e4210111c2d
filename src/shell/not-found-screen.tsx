import { Link, Stack } from "expo-router";
import { SafeAreaView } from "react-native-safe-area-context";
import { Ltr } from "@/ui/ltr";

export function NotFoundScreen() {
  return (
    <>
      <Stack.Screen options={{ title: "Oops!" }} />
      <SafeAreaView style={{ flex: 1, margin: 24 }}>
        <Ltr className="font-bold text-[20px] text-left">This screen doesn't exist.</Ltr>
        <Link href="/" className="mt-4 py-4 text-link">
          Go to home screen!
        </Link>
      </SafeAreaView>
    </>
  );
}
