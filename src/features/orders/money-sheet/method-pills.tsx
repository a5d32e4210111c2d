import { CUSTOMER_CREDIT_PAYMENT_TYPE } from "@/domain/orders/deposit";
import { RecordChoiceChips } from "@/ui/form/record-choice-chips";

export type MoneyMethod = { id: number; label: string; type: string };

/** Leaves out online gateways and customer credit: with these, no money changes hands in the shop. */
export function depositMoneyMethods<Method extends { type: string }>(methods: readonly Method[]): Method[] {
  return methods.filter(({ type }) => type !== "GATEWAY" && type !== CUSTOMER_CREDIT_PAYMENT_TYPE);
}

type MethodPillsProps = {
  methods: readonly MoneyMethod[];
  /** 0 if none is selected. */
  selectedId: number;
  onSelect: (id: number) => void;
};

export function MethodPills({ methods, selectedId, onSelect }: MethodPillsProps) {
  if (methods.length === 0) return null;
  return (
    <RecordChoiceChips
      accessibilityLabel="روش پرداخت"
      options={methods.map(({ id, label }) => ({ value: id, label }))}
      value={selectedId}
      onChange={onSelect}
    />
  );
}
