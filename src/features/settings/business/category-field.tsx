/*
 * Shows the shop's category as chips or as a text field, while the parent keeps the value. The
 * catalog query decides first: placeholders while it is pending, then chips if it has entries.
 * With an empty catalog, a saved value is shown as one chip, and clearing that chip leads to the
 * text field. Pressing the chosen chip reports an empty string.
 */
import { Skeleton } from "heroui-native/skeleton";
import Check from "lucide-react-native/icons/check";
import { useState } from "react";
import { View } from "react-native";
import { useBusinessCategoryCatalog } from "@/records/business";
import { cn } from "@/ui/cn";
import { RecordChoiceChips } from "@/ui/form/record-choice-chips";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { useTheme } from "@/ui/theme/use-theme";

type CategoryFieldProps = {
  accessibilityLabel: string;
  value: string;
  onChangeText: (text: string) => void;
  invalid: boolean;
  readOnly: boolean;
};

/** The shop's line of business: chips to choose from, or a text field if there are no choices. */
export function CategoryField(props: CategoryFieldProps) {
  const { value, onChangeText, readOnly } = props;
  const { data: catalog = [], isPending } = useBusinessCategoryCatalog();
  // Text must not turn into a chip while it is being typed.
  const [isTyped, setIsTyped] = useState(false);
  // Until the catalog has loaded, its default is an empty list, which would look like a shop
  // without choices and show the text field too early.
  if (isPending) return <ChipPlaceholders />;

  const chosen = value.trim();
  if (catalog.length === 0 && (isTyped || !chosen)) {
    return (
      <SheetInput
        {...props}
        onChangeText={(text) => {
          setIsTyped(true);
          onChangeText(text);
        }}
        placeholder="پوشاک، لوازم خانگی، مواد غذایی"
      />
    );
  }

  const known = catalog.map(({ name }) => name);
  // A saved category that the catalog lacks is put first, so it stays visible and chosen. With "A"
  // saved and a catalog of "B" and "C", the chips are A, B, C. Once A is cleared, its chip is
  // gone.
  const names = chosen && !known.includes(chosen) ? [chosen, ...known] : known;
  return (
    <RecordChoiceChips
      accessibilityLabel={props.accessibilityLabel}
      options={names.map((name) => ({
        value: name,
        label: name,
        icon: name === chosen ? Check : undefined,
      }))}
      value={chosen}
      onChange={(name) => onChangeText(name === chosen ? "" : name)}
      disabled={readOnly}
    />
  );
}

function ChipPlaceholders() {
  const fill = { backgroundColor: useTheme().colors.surface3 };
  return (
    <View className="flex-row-reverse gap-2">
      {["w-24", "w-32", "w-20"].map((width) => (
        <Skeleton key={width} style={fill} className={cn("h-10 rounded-full", width)} />
      ))}
    </View>
  );
}
