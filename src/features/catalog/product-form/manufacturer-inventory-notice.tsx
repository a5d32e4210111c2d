/*
 * Tells the user why infinite stock is not available, and offers one way forward. The `state` prop
 * alone selects the output: nothing when enabled, a spinner row while loading, and otherwise a
 * card. The error and disabled cards share their layout and differ in icon, text and action, which
 * is a retry for the first and a link to the settings for the second. The component keeps no
 * state, so the caller must pass a new `state` after a retry or a dismissal.
 */
import CircleAlert from "lucide-react-native/icons/circle-alert";
import Warehouse from "lucide-react-native/icons/warehouse";
import X from "lucide-react-native/icons/x";
import { ActivityIndicator, Pressable, View } from "react-native";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

/** Whether products that the business makes itself may have infinite stock, or why that is not known. */
export type ManufacturerInventoryState = "enabled" | "disabled" | "loading" | "error";

type ManufacturerInventoryModuleNoticeProps = {
  /**
   * Has to be "loading" during a retry if the spinner should replace the error card.
   */
  state: ManufacturerInventoryState;
  /**
   * Used only by the card for "disabled".
   */
  onOpenSettings: () => void;
  /**
   * Used only by the card for "error".
   */
  onRetry: () => void;
  /**
   * Without this callback the card has no close button. The loading row does not have one in
   * either case.
   */
  onDismiss?: () => void;
};

/** Explains why infinite stock is not available: the setting is disabled, still loading or failed to load. */
export function ManufacturerInventoryModuleNotice(props: ManufacturerInventoryModuleNoticeProps) {
  const { state, onOpenSettings, onRetry, onDismiss } = props;
  // Stays above the early returns, because React needs the same hooks in the same order on every
  // render, whatever `state` is.
  const { colors, isDark } = useTheme();
  if (state === "enabled") return null;
  if (state === "loading") {
    return (
      <View className="flex-row-reverse items-center gap-2 rounded-2xl border border-border bg-surface p-4">
        <ActivityIndicator
          size="small"
          color={colors.link}
          accessibilityLabel="در حال بررسی موجودی تولیدکننده"
        />
        <Text className="flex-1 text-[13px] text-muted-foreground">در حال بررسی امکان موجودی نامحدود</Text>
      </View>
    );
  }
  // Only "error" and "disabled" get this far, so a false value means "disabled". A new state would
  // also be shown as disabled unless it is handled above.
  const isError = state === "error";
  // `label` is the short visible text. `name` is read by screen readers and also says what is
  // retried or enabled, which the label alone leaves open.
  const action = isError
    ? {
        label: "تلاش دوباره",
        name: "تلاش دوباره برای بررسی موجودی تولیدکننده",
        onPress: onRetry,
      }
    : {
        label: "فعال‌سازی از تنظیمات",
        name: "فعال‌سازی موجودی تولیدکننده از تنظیمات",
        onPress: onOpenSettings,
      };
  return (
    <View className="gap-1 rounded-2xl border border-border bg-surface p-4">
      <View className="flex-row-reverse items-center gap-2">
        {isError ? (
          <Icon as={CircleAlert} color="warningText" />
        ) : (
          <Icon as={Warehouse} color={isDark ? "link" : "accentSoftForeground"} />
        )}
        <Text className="flex-1 font-medium">موجودی تولیدکننده</Text>
        {onDismiss ? (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel="بستن پیشنهاد موجودی تولیدکننده"
            onPress={onDismiss}
            className="-m-3 size-11 items-center justify-center active:opacity-70"
          >
            <Icon as={X} size={ICON_SIZE.sm} color="mutedForeground" />
          </Pressable>
        ) : null}
      </View>
      <Text className="text-[13px] text-muted-foreground">
        {isError
          ? "وضعیت قابلیت موجودی نامحدود دریافت نشد."
          : "برای محصولات تولیدی می‌توانید فروش بدون محدودیت موجودی را برای محصول یا هر تنوع فعال کنید."}
      </Text>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={action.name}
        onPress={action.onPress}
        className="min-h-11 justify-center self-end active:opacity-70"
      >
        <Text className="font-medium text-[13px] text-link">{action.label}</Text>
      </Pressable>
    </View>
  );
}
