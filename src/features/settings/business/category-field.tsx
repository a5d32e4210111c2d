import { Skeleton } from "heroui-native/skeleton";
import Check from "lucide-react-native/icons/check";
import { View } from "react-native";
import { useBusinessCategoryCatalog } from "@/records/business";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type CategoryFieldProps = {
  accessibilityLabel: string;
  value: string;
  onChangeText: (text: string) => void;
  invalid: boolean;
  readOnly: boolean;
};

/** The trade of the shop: one of the known ones, or free text while none are known. */
export function CategoryField(props: CategoryFieldProps) {
  const { value, onChangeText, readOnly } = props;
  const { data: catalog = [], isPending } = useBusinessCategoryCatalog();
  if (isPending) return <ChipPlaceholders />;

  const chosen = value.trim();
  const known = catalog.map(({ name }) => name);
  const names = chosen && !known.includes(chosen) ? [chosen, ...known] : known;
  if (names.length === 0) return <SheetInput {...props} placeholder="پوشاک، لوازم خانگی، مواد غذایی" />;
  return (
    <View accessibilityLabel={props.accessibilityLabel} className="flex-row-reverse flex-wrap gap-2">
      {names.map((name) => (
        <CategoryChip
          key={name}
          name={name}
          isSelected={name === chosen}
          disabled={readOnly}
          onPress={() => onChangeText(name === chosen ? "" : name)}
        />
      ))}
    </View>
  );
}

type CategoryChipProps = { name: string; isSelected: boolean; disabled: boolean; onPress: () => void };

function CategoryChip({ name, isSelected, disabled, onPress }: CategoryChipProps) {
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={name}
      aria-selected={isSelected}
      disabled={disabled}
      onPress={() => {
        haptic.selection();
        onPress();
      }}
      className={cn(
        "min-h-10 max-w-full flex-row-reverse items-center gap-1.5 rounded-full border px-3.5",
        isSelected ? "border-accent-soft-foreground bg-accent-soft" : "border-border bg-surface-secondary",
      )}
    >
      {isSelected ? <Icon as={Check} size={ICON_SIZE.xs} color="accentSoftForeground" /> : null}
      <Text
        numberOfLines={1}
        className={cn("shrink text-[13px]", isSelected && "font-medium text-accent-soft-foreground")}
      >
        {name}
      </Text>
    </AnimatedPressable>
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
