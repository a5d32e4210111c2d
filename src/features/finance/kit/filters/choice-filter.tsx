import type { IconComponent } from "@/ui/icon";
import { FilterChip, FilterChipGroup, FinanceFilterSection } from "./filter-section";

export type FilterChoice = { value: string; label: string; icon?: IconComponent };

type ChoiceFilterProps = {
  title: string;
  options: readonly FilterChoice[];
  hint?: string;
} & (
  | { mode: "single"; value: string; onChange: (value: string) => void }
  | { mode?: "multiple"; value: readonly string[]; onChange: (value: string[]) => void }
);

/** Lets the user choose one or several options. Tapping a chosen option again deselects it. */
export function ChoiceFilter(props: ChoiceFilterProps) {
  const { title, options, hint } = props;
  const isSingle = props.mode === "single";
  const isChosen = (option: string) =>
    props.mode === "single" ? props.value === option : props.value.includes(option);
  const choose = (option: string) => {
    if (props.mode === "single") props.onChange(isChosen(option) ? "" : option);
    else if (isChosen(option)) props.onChange(props.value.filter((chosen) => chosen !== option));
    else props.onChange([...props.value, option]);
  };
  return (
    <FinanceFilterSection title={title} hint={hint}>
      <FilterChipGroup title={title} isRadio={isSingle}>
        {options.map(({ value, label, icon }) => (
          <FilterChip
            key={value}
            role={isSingle ? "radio" : "checkbox"}
            label={label}
            icon={icon}
            selected={isChosen(value)}
            onPress={() => choose(value)}
          />
        ))}
      </FilterChipGroup>
    </FinanceFilterSection>
  );
}
