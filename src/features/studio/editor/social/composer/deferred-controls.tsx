import { type ComponentProps, startTransition, useState } from "react";
import { TextInput, type TextInputProps } from "react-native";
import { AppSwitch } from "@/ui/form/app-switch";

/**
 * Shows a change at once and hands it on as an update that the next keystroke may overtake, so that a slow screen does
 * not hold up its controls. The owner's value wins in the end.
 */
export function useDeferredControlValue<Value>(value: Value, onChange: (value: Value) => void) {
  const [shown, setShown] = useState(value);
  /** Null while a change of the user's is on its way to the owner. */
  const [taken, setTaken] = useState<{ value: Value } | null>({ value });
  if (taken === null || taken.value !== value) {
    setTaken({ value });
    setShown(value);
  }
  const change = (next: Value) => {
    setShown(next);
    startTransition(() => {
      onChange(next);
      setTaken(null);
    });
  };
  return [shown, change] as const;
}

type StudioDeferredSwitchProps = Omit<ComponentProps<typeof AppSwitch>, "isSelected" | "onSelectedChange"> & {
  value: boolean;
  onValueChange: (value: boolean) => void;
};

export function StudioDeferredSwitch({ value, onValueChange, ...props }: StudioDeferredSwitchProps) {
  const [isOn, change] = useDeferredControlValue(value, onValueChange);
  return <AppSwitch {...props} isSelected={isOn} onSelectedChange={change} />;
}

type StudioDeferredTextInputProps = TextInputProps & { value: string; onChangeText: (text: string) => void };

export function StudioDeferredTextInput({ value, onChangeText, ...props }: StudioDeferredTextInputProps) {
  const [text, change] = useDeferredControlValue(value, onChangeText);
  return <TextInput {...props} value={text} onChangeText={change} />;
}
