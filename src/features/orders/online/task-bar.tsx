import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { MOVE_TEXT, type OnlineOrderMove } from "@/domain/orders/online-order";
import { AppButton } from "@/ui/app-button";
import { haptic } from "@/ui/haptic";

type TaskBarProps = {
  next: OnlineOrderMove | null;
  onNext: (move: OnlineOrderMove) => void;
  onMore?: () => void;
};

/** Over the end of an order: its next step, and the way to everything else. */
export function TaskBar({ next, onNext, onMore }: TaskBarProps) {
  const bottomInset = useSafeAreaInsets().bottom;
  return (
    <View
      className="absolute inset-x-0 bottom-0 flex-row-reverse gap-3 border-border bg-background px-4 pt-3"
      style={{ borderTopWidth: StyleSheet.hairlineWidth, paddingBottom: bottomInset + 12 }}
    >
      {onMore ? (
        <AppButton
          size="lg"
          variant="secondary"
          label="کارهای دیگر"
          accessibilityLabel="کارهای دیگر سفارش"
          onPress={() => {
            haptic.selection();
            onMore();
          }}
          className="flex-1 bg-surface px-2"
          labelClassName="font-medium text-[14px]"
        />
      ) : null}
      {next ? (
        <AppButton
          size="lg"
          label={MOVE_TEXT[next].action}
          onPress={() => {
            haptic.impact();
            onNext(next);
          }}
          className="flex-[2]"
        />
      ) : null}
    </View>
  );
}
