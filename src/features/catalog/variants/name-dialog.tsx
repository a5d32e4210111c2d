import Check from "lucide-react-native/icons/check";
import { useState } from "react";
import { ActivityIndicator, Keyboard, KeyboardAvoidingView, Platform, TextInput, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { useSelectionColorProps } from "@/ui/form/form-control";
import { Icon } from "@/ui/icon";
import { FastModal, useSheetInputStyle } from "@/ui/sheet/sheet";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type NameDialogProps = {
  isOpen: boolean;
  title: string;
  placeholder: string;
  isBusy: boolean;
  onClose: () => void;
  /** The dialog stays open with its text when this fails; whoever sends it tells the user why. */
  onSubmit: (text: string) => Promise<void>;
};

/** Asks for the name of something new, in the middle of the screen. */
export function NameDialog({ isOpen, title, placeholder, isBusy, onClose, onSubmit }: NameDialogProps) {
  const [text, setText] = useState("");
  const { colors } = useTheme();
  const inputStyle = useSheetInputStyle();
  const selectionColors = useSelectionColorProps();
  const bottomInset = useSafeAreaInsets().bottom;
  const isReady = text.trim() !== "";

  const close = () => {
    setText("");
    Keyboard.dismiss();
    onClose();
  };
  const submit = async () => {
    if (!isReady || isBusy) return;
    try {
      await onSubmit(text.trim());
    } catch {
      return;
    }
    close();
  };

  return (
    <FastModal visible={isOpen} backdropOpacity={0.4} dismissOnBackdropPress onRequestClose={close}>
      <KeyboardAvoidingView
        pointerEvents="box-none"
        behavior={Platform.OS === "ios" ? "padding" : "height"}
        className="w-full items-center"
        style={{ paddingBottom: bottomInset }}
      >
        <View accessibilityViewIsModal className="w-[90%] max-w-[420px] gap-4 rounded-2xl bg-overlay p-4">
          <Text accessibilityRole="header" className="font-bold text-[15px] text-center">
            {title}
          </Text>
          <View className="flex-row-reverse items-center gap-3">
            <TextInput
              {...selectionColors}
              autoFocus
              accessibilityLabel={title}
              placeholder={placeholder}
              placeholderTextColor={colors.mutedForeground}
              value={text}
              onChangeText={setText}
              submitBehavior="submit"
              onSubmitEditing={submit}
              style={[inputStyle, FILLS]}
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
        </View>
      </KeyboardAvoidingView>
    </FastModal>
  );
}

// A browser's input would keep its own width otherwise.
const FILLS = { flex: 1, minWidth: 0 };
