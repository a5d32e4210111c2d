import Trash2 from "lucide-react-native/icons/trash-2";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { AnimatedPressable } from "../animated-pressable";
import { Icon } from "../icon";
import { Toast } from "../toast";

type ClearFormButtonProps = {
  /** Clears the form and returns a function that restores it. */
  onClear: () => () => void;
};

/** A floating button that clears the form of a new record. */
export function ClearFormButton({ onClear }: ClearFormButtonProps) {
  const { bottom } = useSafeAreaInsets();
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel="پاک کردن فرم"
      onPress={() => {
        const restore = onClear();
        Toast.show({
          type: "info",
          text1: "پاک شد",
          text2: "فرم پاک شد",
          action: { label: "بازگرداندن", onPress: restore },
        });
      }}
      className="absolute left-4 size-[52px] items-center justify-center rounded-full border border-border bg-surface shadow-surface"
      style={{ bottom: bottom + 16 }}
    >
      <Icon as={Trash2} color="dangerText" />
    </AnimatedPressable>
  );
}
