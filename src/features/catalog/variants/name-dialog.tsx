/*
 * Takes one line of text in a dialog and hands it, trimmed, to the parent's `onSubmit`. The typed
 * text is kept here, while `isOpen` and `isBusy` belong to the parent, which has to change them
 * itself. The keyboard's submit key and the round button both run `submit`, and a dismissal and a
 * successful submit both end in `close`.
 */
import Check from "lucide-react-native/icons/check";
import { useState } from "react";
import { ActivityIndicator, Keyboard, View } from "react-native";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { DialogFrame } from "@/ui/dialog-frame";
import { useSelectionColorProps } from "@/ui/form/form-control";
import { Icon } from "@/ui/icon";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type NameDialogProps = {
  isOpen: boolean;
  title: string;
  placeholder: string;
  isBusy: boolean;
  onClose: () => void;
  /** If this rejects, the dialog stays open and keeps its text. The parent must show the error. */
  onSubmit: (text: string) => Promise<void>;
};

/** A dialog that asks for the name of a new attribute key or value. */
export function NameDialog({ isOpen, title, placeholder, isBusy, onClose, onSubmit }: NameDialogProps) {
  const [text, setText] = useState("");
  const { colors } = useTheme();
  const selectionColors = useSelectionColorProps();
  // Text of spaces alone counts as empty: "  " trims to "", so it cannot be submitted.
  const isReady = text.trim() !== "";

  // Clears the text because the state outlives a closing if the parent keeps this component
  // mounted. A parent that sets `isOpen` to false without this function leaves the old text in
  // place.
  const close = () => {
    setText("");
    Keyboard.dismiss();
    onClose();
  };
  const submit = async () => {
    // The disabled button does not stop the keyboard's submit key, so this check also prevents a
    // second request while one is running.
    if (!isReady || isBusy) return;
    try {
      await onSubmit(text.trim());
    } catch {
      // The rejection ends here, because neither the input nor the button handles the promise of
      // `submit`.
      return;
    }
    close();
  };

  return (
    <DialogFrame open={isOpen} onOpenChange={close} maxWidth={420} style={{ gap: 16 }}>
      <Text accessibilityRole="header" className="font-bold text-[15px] text-center">
        {title}
      </Text>
      <View className="flex-row-reverse items-center gap-3">
        <SheetInput
          {...selectionColors}
          autoFocus
          accessibilityLabel={title}
          placeholder={placeholder}
          value={text}
          onChangeText={setText}
          submitBehavior="submit"
          onSubmitEditing={submit}
          style={FILLS}
        />
        <AnimatedPressable
          accessibilityRole="button"
          accessibilityLabel="ثبت"
          aria-busy={isBusy}
          aria-disabled={!isReady || isBusy}
          disabled={!isReady || isBusy}
          onPress={submit}
          className={cn(
            "size-11 items-center justify-center rounded-full",
            isReady ? "bg-accent" : "bg-surface-tertiary",
          )}
        >
          {isBusy ? (
            <ActivityIndicator size="small" color={colors.accentForeground} />
          ) : (
            <Icon as={Check} color={isReady ? "accentForeground" : "mutedForeground"} />
          )}
        </AnimatedPressable>
      </View>
    </DialogFrame>
  );
}

// Without `minWidth: 0`, the input could not become narrower than its default width in browsers.
const FILLS = { flex: 1, minWidth: 0 };
