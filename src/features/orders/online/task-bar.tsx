import { MOVE_TEXT, type OnlineOrderMove } from "@/domain/orders/online-order";
import { AppButton } from "@/ui/app-button";
import { BottomBar } from "@/ui/bottom-bar";
import { withImpact, withSelection } from "@/ui/haptic";

type TaskBarProps = {
  next: OnlineOrderMove | null;
  onNext: (move: OnlineOrderMove) => void;
  onMore?: () => void;
};

/** Fixed at the bottom of an order's screen: a button for the next step, and one that lists all other tasks. */
export function TaskBar({ next, onNext, onMore }: TaskBarProps) {
  return (
    <BottomBar className="absolute inset-x-0 bottom-0 flex-row-reverse gap-3">
      {onMore ? (
        <AppButton
          size="lg"
          variant="secondary"
          label="کارهای دیگر"
          accessibilityLabel="کارهای دیگر سفارش"
          onPress={withSelection(onMore)}
          className="flex-1 px-2"
        />
      ) : null}
      {next ? (
        <AppButton
          size="lg"
          label={MOVE_TEXT[next].action}
          onPress={withImpact(() => onNext(next))}
          className="flex-[2]"
        />
      ) : null}
    </BottomBar>
  );
}
