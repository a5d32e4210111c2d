import Plus from "lucide-react-native/icons/plus";
import { useEffect, useRef, useState } from "react";
import { Pressable, View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { AlertLine } from "@/ui/alert-line";
import { AppButton } from "@/ui/app-button";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";

type InlineAddProps = {
  label: string;
  /** Identifies this field in `onTypingChange` if others have the same label. */
  field?: string;
  disabled: boolean;
  onAdd: (text: string) => Promise<unknown>;
  /**
   * Reports whether the field has text that is not added yet. Variants must not be built meanwhile, because they would
   * lack that text.
   */
  onTypingChange: (field: string, isTyping: boolean) => void;
};

/** A chip that opens a text field, in which the user adds a key or value that is missing from the chips. */
export function InlineAdd({ label, field = label, disabled, onAdd, onTypingChange }: InlineAddProps) {
  const [isOpen, setIsOpen] = useState(false);
  const [text, setText] = useState("");
  const [error, setError] = useState("");
  const [isBusy, setIsBusy] = useState(false);
  const isRunning = useRef(false);

  const isTyping = isOpen && text.trim() !== "";
  useEffect(() => {
    onTypingChange(field, isTyping);
    return () => onTypingChange(field, false);
  }, [field, isTyping, onTypingChange]);

  const submit = async () => {
    if (isRunning.current || disabled || !text.trim()) return;
    isRunning.current = true;
    setIsBusy(true);
    setError("");
    try {
      await onAdd(text.trim());
      setText("");
      setIsOpen(false);
    } catch (failure) {
      setError(getUserFacingErrorMessage(failure, "ثبت انجام نشد. دوباره تلاش کنید."));
    }
    isRunning.current = false;
    setIsBusy(false);
  };

  if (!isOpen) {
    return (
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={label}
        disabled={disabled}
        onPress={() => setIsOpen(true)}
        className={cn(
          "min-h-11 flex-row-reverse items-center justify-center gap-1.5 rounded-full border border-accent border-dashed px-4 active:opacity-70",
          disabled && "opacity-50",
        )}
      >
        <Icon as={Plus} size={ICON_SIZE.sm} color="accent" />
        <Text className="font-medium text-accent">{label}</Text>
      </Pressable>
    );
  }
  return (
    <View className="w-full gap-2">
      <SheetInput
        autoFocus
        accessibilityLabel={label}
        placeholder={label}
        value={text}
        editable={!isBusy && !disabled}
        returnKeyType="done"
        submitBehavior="submit"
        onChangeText={(next) => {
          setText(next);
          setError("");
        }}
        onSubmitEditing={submit}
      />
      <View className="flex-row-reverse gap-2">
        <AppButton
          label="افزودن"
          accessibilityLabel={`ثبت ${label}`}
          className="flex-1"
          disabled={disabled || !text.trim()}
          loading={isBusy}
          onPress={submit}
        />
        <AppButton
          variant="secondary"
          label="انصراف"
          className="flex-1"
          disabled={isBusy}
          onPress={() => {
            setIsOpen(false);
            setError("");
          }}
        />
      </View>
      {error ? <AlertLine text={error} /> : null}
    </View>
  );
}
