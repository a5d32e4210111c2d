import PenLine from "lucide-react-native/icons/pen-line";
import type { TradeChoice } from "@/domain/sandbox/sandbox-model";
import type { BusinessCategory } from "@/domain/sandbox/trades";
import { RecordChoiceChips } from "@/ui/form/record-choice-chips";
import { businessCategoryGlyph } from "./business-category-icon";

type TradeCardsProps = {
  categories: BusinessCategory[];
  chosen: TradeChoice | null;
  onChoose: (choice: TradeChoice) => void;
  disabled: boolean;
};

/** Lets the user choose what the shop sells: one of the server's categories, or "something else". */
export function TradeCards({ categories, chosen, onChoose, disabled }: TradeCardsProps) {
  return (
    <RecordChoiceChips
      asCards
      accessibilityLabel="دستهٔ فروشگاه"
      options={[
        ...categories.map(({ id, name, icon }) => ({
          value: id,
          label: name,
          icon: businessCategoryGlyph(icon),
        })),
        { value: OTHER, label: "چیز دیگر", icon: PenLine },
      ]}
      value={chosen?.kind === "category" ? chosen.category.id : chosen && OTHER}
      onChange={(id) => {
        const category = categories.find((one) => one.id === id);
        onChoose(category ? { kind: "category", category } : { kind: "other" });
      }}
      disabled={disabled}
    />
  );
}

// The value of the option "something else". No category has an empty id.
const OTHER = "";
