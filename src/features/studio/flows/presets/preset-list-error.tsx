import RefreshCw from "lucide-react-native/icons/refresh-cw";
import { Pressable } from "react-native";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

/** Shown instead of presets that could not be loaded. A tap tries again. */
export const PresetListError = ({ onRetry }: { onRetry: () => void }) => (
  <Pressable
    accessibilityRole="button"
    onPress={onRetry}
    className="mx-5 flex-row-reverse items-center justify-center gap-2 rounded-2xl border border-border bg-surface-secondary px-4 py-6 active:opacity-70"
  >
    <Icon as={RefreshCw} color="mutedForeground" />
    <Text className="shrink text-[13px]">دریافت فهرست ناموفق بود؛ تلاش دوباره</Text>
  </Pressable>
);
