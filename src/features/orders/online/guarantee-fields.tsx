/*
 * Collects the guarantees that an installment plan requires. `useGuarantees` keeps the entries and
 * the guarantor, checks them and builds the list to send, while `GuaranteeFields` shows one field
 * for each required type. A guarantor is picked from the parties, and the other types are filled
 * in as entries, so the two are stored and checked separately.
 */
import User from "lucide-react-native/icons/user";
import { useState } from "react";
import {
  GUARANTOR_IS_BUYER,
  type GuaranteeEntries,
  type GuaranteeEntry,
  guaranteeDraftProblem,
  guaranteeInputs,
  guaranteeTypeLabel,
  type InstallmentGuaranteeType,
} from "@/domain/orders/installment-guarantees";
import type { OnlineOrderDetail } from "@/domain/orders/online-order-records";
import type { Party } from "@/features/finance/core/requests/parties";
import { RecordPickerField } from "@/features/finance/kit/record-picker-field";
import { PartyPickerSheet } from "@/features/finance/party-picker-sheet";
import { GuaranteeEntryField } from "../installments/guarantee-entry-field";
import { FieldLabel } from "../money-sheet/fields";
import { Note } from "./order-widgets";

/**
 * The guarantees that the customer must provide before an installment sale is approved. Here the guarantor is a
 * `Party`, not a customer record.
 */
export function useGuarantees({ partyId }: OnlineOrderDetail, required: readonly InstallmentGuaranteeType[]) {
  const [entries, setEntries] = useState<GuaranteeEntries>({});
  // Kept as the whole party, because the field shows its name while the request needs only its id.
  const [guarantor, setGuarantor] = useState<Party | null>(null);
  const typed = required.filter((type) => type !== "GUARANTOR");
  // True when the filter above removed something: two required types, one of them `GUARANTOR`,
  // leave one typed entry, and 1 < 2.
  const needsGuarantor = typed.length < required.length;
  // Buyers cannot vouch for themselves. On an order without a `partyId` no guarantor can match, so
  // this stays false.
  const isBuyer = guarantor !== null && guarantor.id === partyId;
  // Read `isComplete` before sending `value`: the list is built from whatever has been entered so
  // far and can even contain the buyer as guarantor.
  return {
    required,
    typed,
    entries,
    // Builds on the latest entries rather than those of this render, so two quick changes to
    // different types are both kept.
    enter: (type: InstallmentGuaranteeType, entry: GuaranteeEntry) =>
      setEntries((last) => ({ ...last, [type]: entry })),
    needsGuarantor,
    guarantor,
    setGuarantor,
    guarantorProblem: isBuyer ? GUARANTOR_IS_BUYER : null,
    isComplete:
      typed.every((type) => !guaranteeDraftProblem(type, entries[type])) &&
      (!needsGuarantor || (guarantor !== null && !isBuyer)),
    value: [
      ...guaranteeInputs(typed, entries),
      ...(needsGuarantor && guarantor ? [{ type: "GUARANTOR", guarantorPartyId: guarantor.id }] : []),
    ],
  };
}

export function GuaranteeFields({ guarantees }: { guarantees: ReturnType<typeof useGuarantees> }) {
  const { required, typed, entries, enter, needsGuarantor } = guarantees;
  if (required.length === 0) return null;
  const labels = required.map(guaranteeTypeLabel).join("، ");
  // A type has no entry until its first edit, so its field starts from an empty object.
  return (
    <>
      <FieldLabel>ضمانت‌های طرح *</FieldLabel>
      <Note>{`این طرح ضمانت می‌خواهد: ${labels}. بدون آن‌ها تأیید ثبت نمی‌شود.`}</Note>
      {needsGuarantor ? <GuarantorField guarantees={guarantees} /> : null}
      {typed.map((type) => (
        <GuaranteeEntryField
          key={type}
          type={type}
          entry={entries[type] ?? {}}
          buyerCustomerId={null}
          disabled={false}
          onChange={(entry) => enter(type, entry)}
        />
      ))}
    </>
  );
}

/**
 * Takes whichever party the picker returns. The check against the buyer happens afterwards in
 * `useGuarantees`, and its message appears under the field.
 */
function GuarantorField({ guarantees }: { guarantees: ReturnType<typeof useGuarantees> }) {
  const { guarantor, setGuarantor, guarantorProblem } = guarantees;
  const [isPicking, setIsPicking] = useState(false);
  const name = guarantor?.displayName;
  return (
    <>
      <FieldLabel>ضامن</FieldLabel>
      <RecordPickerField
        icon={User}
        placeholder="انتخاب ضامن از اشخاص"
        value={name}
        accessibilityLabel={name ? `ضامن: ${name}؛ برای تغییر بزنید` : "انتخاب ضامن"}
        onPress={() => setIsPicking(true)}
      />
      {guarantorProblem ? <Note tone="warning">{guarantorProblem}</Note> : null}
      <PartyPickerSheet
        isOpen={isPicking}
        onClose={() => setIsPicking(false)}
        title="انتخاب ضامن"
        selectedId={guarantor?.id}
        onSelect={setGuarantor}
      />
    </>
  );
}
