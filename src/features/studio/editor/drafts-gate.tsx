import type { ReactNode } from "react";
import { ActivityIndicator, Pressable, View } from "react-native";
import { useBusinessStore } from "@/core/session/business-store";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { readStudioDrafts, useStudioDraftHydration } from "../drafts/drafts-store";

/**
 * Shows a spinner or a retry instead of an editor until the stored drafts have been read. An editor that opened earlier
 * would overwrite its stored draft.
 */
export function DraftsGate({ loadingLabel, children }: { loadingLabel: string; children: ReactNode }) {
  const { colors } = useTheme();
  const hydration = useStudioDraftHydration();
  const hasBusiness = useBusinessStore(({ currentBusinessId }) => currentBusinessId !== null);
  if (hydration === "ready" && hasBusiness) return children;
  return (
    <View className="flex-1 items-center justify-center bg-background px-8">
      {hydration === "failed" ? (
        <Pressable accessibilityRole="button" onPress={() => void readStudioDrafts()} className="py-3">
          <Text className="text-center">بازیابی پیش‌نویس ناموفق بود؛ تلاش دوباره</Text>
        </Pressable>
      ) : (
        <ActivityIndicator accessibilityLabel={loadingLabel} color={colors.accent} />
      )}
    </View>
  );
}
