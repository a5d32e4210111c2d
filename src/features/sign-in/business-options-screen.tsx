import { useRouter } from "expo-router";
import { useEffect } from "react";
import { ActivityIndicator, View } from "react-native";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

/** A route from earlier versions. It redirects to the business selection, which has replaced it. */
export function BusinessOptions() {
  const router = useRouter();
  const { colors } = useTheme();
  useEffect(() => router.replace("/onboarding/select-business"), [router]);
  return (
    <View className="flex-1 items-center justify-center gap-4 bg-background">
      <ActivityIndicator size="large" color={colors.accent} />
      <Text className="text-muted-foreground">در حال انتقال...</Text>
    </View>
  );
}
