import type { ReactNode } from "react";
import { type StyleProp, View, type ViewStyle } from "react-native";
import { Text } from "@/ui/text";
import { FormAlert } from "./form-alerts";

type RecordFieldGroupProps = {
  label: string;
  /** Shown instead of the hint. */
  error?: string | null;
  hint?: ReactNode;
  /** A small button at the other end of the label's line. */
  labelAccessory?: ReactNode;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** A field of a record form with its label above and its error or hint below. */
export function RecordFieldGroup({
  label,
  error,
  hint,
  labelAccessory,
  style,
  children,
}: RecordFieldGroupProps) {
  return (
    <View className="gap-1.5" style={style}>
      <View className="flex-row-reverse items-center justify-between gap-3">
        <Text className="text-[13px] text-muted-foreground">{label}</Text>
        {labelAccessory}
      </View>
      {children}
      {error ? <FormAlert text={error} /> : <Hint hint={hint} />}
    </View>
  );
}

function Hint({ hint }: { hint: ReactNode }) {
  if (!hint) return null;
  if (typeof hint !== "string") return <View className="flex-row-reverse">{hint}</View>;
  return <Text className="text-[12px] text-muted-foreground">{hint}</Text>;
}
