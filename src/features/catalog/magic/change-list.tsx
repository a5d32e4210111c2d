/*
 * Draws a list of proposed changes that the user ticks one by one or all at once. Rows sit inside
 * a titled card, and a separate row reports how many are selected. Nothing here holds the
 * selection: the caller passes in what is selected and handles the presses, so the marks follow
 * its state.
 */
import Check from "lucide-react-native/icons/check";
import Minus from "lucide-react-native/icons/minus";
import { Children, type ReactNode } from "react";
import { Pressable, View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { AlertLine } from "@/ui/alert-line";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

type CheckState = boolean | "mixed";

/**
 * Hidden from screen readers, because the row around it is already announced as the checkbox.
 * "mixed" counts as true in the test for the fill, so it is filled like a ticked box but shows a
 * minus.
 */
function CheckMark({ state }: { state: CheckState }) {
  return (
    <View
      aria-hidden
      className={cn(
        "size-[22px] items-center justify-center rounded-md border",
        state ? "border-accent bg-accent" : "border-muted-foreground bg-surface",
      )}
    >
      {state ? (
        <Icon
          as={state === "mixed" ? Minus : Check}
          size={ICON_SIZE.xs}
          color="accentForeground"
          strokeWidth={3}
        />
      ) : null}
    </View>
  );
}

type SelectAllProps = { selected: number; total: number; disabled: boolean; onPress: () => void };

export function SelectAllRow({ selected, total, disabled, onPress }: SelectAllProps) {
  // 3 of 3 gives true, 1 of 3 gives "mixed" and 0 of 3 gives false. For an empty list, 0 equals 0,
  // and `total > 0` keeps the box unticked.
  const state: CheckState = selected === total ? total > 0 : selected > 0 ? "mixed" : false;
  return (
    <Pressable
      accessibilityRole="checkbox"
      accessibilityLabel="انتخاب همه تغییرها"
      aria-checked={state}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      className={cn(
        "min-h-11 flex-row-reverse items-center gap-3 px-3 active:opacity-70",
        disabled && "opacity-50",
      )}
    >
      <CheckMark state={state} />
      <Text className="flex-1 font-medium">انتخاب همه</Text>
      <Text className="text-[12px] text-muted-foreground">
        {faNumber(selected)} از {faNumber(total)}
      </Text>
    </Pressable>
  );
}

/** Changes that belong together, in one card. */
export function ChangeGroup({ title, children }: { title?: string; children: ReactNode }) {
  // Each direct child gets its own wrapper, with a separator above all but the first. Rows must
  // therefore be passed as direct children: several rows inside one fragment count as a single
  // child and get no lines between them.
  return (
    <View className="gap-2">
      {title ? (
        <Text accessibilityRole="header" className="font-bold text-[15px]">
          {title}
        </Text>
      ) : null}
      <View className="overflow-hidden rounded-2xl border border-border bg-surface">
        {Children.map(children, (child, place) => (
          <View className={cn(place > 0 && "border-separator border-t")}>{child}</View>
        ))}
      </View>
    </View>
  );
}

type ChangeRowProps = {
  label: string;
  currentLabel: string;
  proposedLabel: string;
  /**
   * "danger" colours both the label and the proposed value, "money" only the proposed value.
   */
  tone?: "danger" | "money";
  /** Labels of the other changes that must be selected together with this one. */
  companions?: readonly string[];
  /**
   * Shown under the values and also added to the end of the spoken label.
   */
  error?: string;
  isSelected: boolean;
  disabled: boolean;
  onPress: () => void;
};

/** A checkbox with one value of the product, and the value that is proposed instead. */
export function ChangeRow(props: ChangeRowProps) {
  const { label, currentLabel, proposedLabel, tone, companions = [], error, isSelected, disabled } = props;
  // The row has one spoken label, so both values must be in it. A price going from 100 to 120 is
  // read as the label, then "فعلی: 100", then "پیشنهادی: 120".
  const spoken = `${label}؛ فعلی: ${currentLabel}؛ پیشنهادی: ${proposedLabel}${error ? `؛ ${error}` : ""}`;
  return (
    <Pressable
      accessibilityRole="checkbox"
      accessibilityLabel={spoken}
      aria-checked={isSelected}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={props.onPress}
      className={cn("flex-row-reverse gap-3 p-3 active:opacity-70", disabled && "opacity-50")}
    >
      <CheckMark state={isSelected} />
      <View className="min-w-0 flex-1 gap-0.5">
        <Text className={cn("font-medium", tone === "danger" && "text-danger-text")}>{label}</Text>
        <Text selectable className="text-[12px] text-muted-foreground">
          فعلی: {currentLabel}
        </Text>
        <Text
          selectable
          className={cn(
            "text-[13px]",
            tone === "danger" && "text-danger-text",
            tone === "money" && "text-success",
          )}
        >
          پیشنهادی: {proposedLabel}
        </Text>
        {companions.map((companion) => (
          <Text key={companion} className="text-[12px] text-muted-foreground">
            همراه «{companion}»
          </Text>
        ))}
        {error ? <AlertLine text={error} className="mt-1" /> : null}
      </View>
    </Pressable>
  );
}
