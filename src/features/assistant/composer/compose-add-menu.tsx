/*
 * Renders a round trigger button and, in a transparent full-screen modal, a small menu of two rows
 * placed just above it. A press on the trigger dismisses the keyboard, measures the trigger in the
 * window and only then shows the modal, so the menu opens in its final place. Choosing a row
 * closes the modal first and runs the caller's callback after a pause; a press around the menu, or
 * the system's close request, closes it without running a callback.
 */
import Barcode from "lucide-react-native/icons/barcode";
import Paperclip from "lucide-react-native/icons/paperclip";
import Plus from "lucide-react-native/icons/plus";
import { useRef, useState } from "react";
import { Pressable, StyleSheet, useWindowDimensions, View } from "react-native";
import { haptic } from "@/ui/haptic";
import { Icon, type IconComponent } from "@/ui/icon";
import { KeyboardController } from "@/ui/keyboard";
import { FastModal } from "@/ui/sheet/sheet";
import { Text } from "@/ui/text";
import { FAST_OVERLAY_TIMING } from "@/ui/theme/motion";

/** The delay before a picker opens: the menu must have closed by then. */
const PAUSE_MS = FAST_OVERLAY_TIMING.exit + 60;
const LEAST_FROM_EDGE = 12;
const ABOVE_BUTTON = 8;

type ComposeAddMenuProps = {
  disabled?: boolean;
  onPickAttachment: () => void;
  onScanBarcode: () => void;
};

/** The "+" button of the composer, with its menu. */
export function ComposeAddMenu({ disabled = false, onPickAttachment, onScanBarcode }: ComposeAddMenuProps) {
  const trigger = useRef<View>(null);
  const window = useWindowDimensions();
  // Distances from the right and bottom edges of the window, passed unchanged as the menu's style.
  const [anchor, setAnchor] = useState({ right: LEAST_FROM_EDGE, bottom: 0 });
  const [isOpen, setIsOpen] = useState(false);
  const close = () => setIsOpen(false);

  const open = async () => {
    haptic.impact();
    await KeyboardController.dismiss();
    // Measured a frame after the keyboard is dismissed, because a position taken earlier could be
    // out of date once the layout has moved.
    requestAnimationFrame(() =>
      trigger.current?.measureInWindow((x, y, width) => {
        // In a window of 400 by 800, a trigger at x 350, y 740 and 40 wide gives right = max(12,
        // 400 - 390) = 12 and bottom = 800 - 740 + 8 = 68.
        setAnchor({
          right: Math.max(LEAST_FROM_EDGE, window.width - (x + width)),
          bottom: window.height - y + ABOVE_BUTTON,
        });
        setIsOpen(true);
      }),
    );
  };
  // Builds the press handler of a row; the action runs from a timer, not from the press itself.
  const choose = (action: () => void) => () => {
    haptic.selection();
    close();
    setTimeout(action, PAUSE_MS);
  };

  return (
    <>
      <Pressable
        ref={trigger}
        accessibilityRole="button"
        accessibilityLabel="افزودن پیوست"
        aria-disabled={disabled}
        aria-expanded={isOpen}
        disabled={disabled}
        hitSlop={2}
        onPress={open}
        className="size-10 items-center justify-center rounded-full active:opacity-60"
        style={disabled && { opacity: 0.45 }}
      >
        <Icon as={Plus} size={22} />
      </Pressable>
      <FastModal
        visible={isOpen}
        variant="fullscreen"
        backdropOpacity={0}
        statusBarTranslucent
        onRequestClose={close}
      >
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="بستن"
          onPress={close}
          style={StyleSheet.absoluteFill}
        />
        <View
          className="absolute w-[196px] overflow-hidden rounded-2xl border border-border bg-overlay p-1.5 shadow-overlay"
          style={anchor}
        >
          <MenuRow icon={Paperclip} label="عکس یا فایل" onPress={choose(onPickAttachment)} />
          <MenuRow icon={Barcode} label="اسکن بارکد" onPress={choose(onScanBarcode)} />
        </View>
      </FastModal>
    </>
  );
}

const MenuRow = ({ icon, label, onPress }: { icon: IconComponent; label: string; onPress: () => void }) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    onPress={onPress}
    className="min-h-11 flex-row-reverse items-center gap-3 rounded-xl px-3 active:bg-surface-secondary"
  >
    <Icon as={icon} />
    <Text>{label}</Text>
  </Pressable>
);
