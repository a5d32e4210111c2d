import { type ComponentProps, startTransition, useState } from "react";
import { TextInput, type TextInputProps } from "react-native";
import { AppSwitch } from "@/ui/form/app-switch";

/**
 * Returns the value that a control shows, and a function to change it. The control shows a change immediately, but
 * `onChange` is called in a transition, so that a screen that renders slowly does not block the next keystroke. After
 * the transition, the control shows the parent's `value`.
 */
export function useDeferredControlValue<Value>(value: Value, onChange: (value: Value) => void) {
  const [shown, setShown] = useState(value);
  /** The `value` last copied to `shown`. Null causes another copy, in case the parent has rejected the change. */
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
