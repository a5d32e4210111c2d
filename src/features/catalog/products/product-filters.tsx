/*
 * Draws the row of select boxes that narrow the product list by status, sale channel, category and
 * unit. It keeps no choices itself: the parent owns `choices`, and a selection hands back a new
 * object with one value replaced. In each filter the value "all" means no restriction, so it has
 * to be among the options of each box.
 */
import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Folder from "lucide-react-native/icons/folder";
import Store from "lucide-react-native/icons/store";
import { formatUnitLabel } from "@/domain/catalog/unit-labels";
import { useCategories } from "@/records/categories";
import { useUnits } from "@/records/units";
import { FilterRow, FilterSelect, getSelectedOption } from "@/ui/list/filter-bar";
import { SALE_KIND_OPTIONS } from "./sale-kinds";

/** The names of the filters are also the names of their query parameters. */
export const NO_FILTERS = { status: "all", saleKinds: "all", categoryIds: "all", unitIds: "all" };
/**
 * The values are plain strings, ids included: category 7 is held as "7", which matches the
 * `String(id)` of its option.
 */
export type ProductFilterChoices = typeof NO_FILTERS;

const STATUS_FILTER_OPTIONS = [
  { value: "all", label: "همه" },
  { value: "active", label: "فعال" },
  { value: "inactive", label: "غیرفعال" },
];
/**
 * "BOTH" is a sale kind of its own and restricts the list, so it cannot stand in for "all".
 */
const SALE_KIND_FILTER_OPTIONS = [{ value: "all", label: "همه کانال‌ها" }, ...SALE_KIND_OPTIONS];

type ProductFiltersProps = {
  choices: ProductFilterChoices;
  onChange: (choices: ProductFilterChoices) => void;
};

export function ProductFilters({ choices, onChange }: ProductFiltersProps) {
  // While categories or units have no data, their boxes offer only the entry for all.
  const { data: categories = [] } = useCategories();
  const { data: units = [] } = useUnits();
  // `as const` keeps each `name` a literal type, so `choices[name]` compiles only for the keys of
  // `NO_FILTERS`. Units with an empty label are left out, as they would be blank entries.
  const filters = [
    { name: "status", placeholder: "وضعیت", icon: CircleCheck, options: STATUS_FILTER_OPTIONS },
    { name: "saleKinds", placeholder: "کانال فروش", icon: Store, options: SALE_KIND_FILTER_OPTIONS },
    {
      name: "categoryIds",
      placeholder: "دسته‌بندی",
      icon: Folder,
      options: [
        { value: "all", label: "همه دسته‌بندی‌ها" },
        ...categories.map(({ id, name }) => ({ value: String(id), label: name })),
      ],
    },
    {
      name: "unitIds",
      placeholder: "واحد",
      icon: ArrowLeftRight,
      options: [
        { value: "all", label: "همه واحدها" },
        ...units
          .map((unit) => ({ value: String(unit.id), label: formatUnitLabel(unit) }))
          .filter(({ label }) => label !== ""),
      ],
    },
  ] as const;
  return (
    <FilterRow>
      {filters.map(({ name, placeholder, icon, options }) => (
        <FilterSelect
          key={name}
          icon={icon}
          placeholder={placeholder}
          options={options}
          value={getSelectedOption(options, choices[name])}
          isActive={choices[name] !== "all"}
          onValueChange={(value) => onChange({ ...choices, [name]: value })}
        />
      ))}
    </FilterRow>
  );
}
