import Landmark from "lucide-react-native/icons/landmark";
import { type ReactNode, useState } from "react";
import { View } from "react-native";
import type { DateLike } from "@/domain/dates/finance-labels";
import { RecordChoiceChips } from "@/ui/form/record-choice-chips";
import { Text } from "@/ui/text";
import { accountIcon } from "../../kit/account-icon";
import { ConfirmSheet } from "../../kit/confirm-sheet";
import { ReasonField } from "../../kit/reason-confirm-sheet";
import { RecordPickerField } from "../../kit/record-picker-field";
import { AccountPickerSheet } from "../accounts/account-picker-sheet";
import type { ChequeMoveInput } from "./api";
import { chequeReasonSuggestions } from "./cheque-move-form";
import { type ChequeMove, chequeMoveAccountTitle } from "./cheque-moves";
import { useChequeMoveForm } from "./use-cheque-move-form";

type ChequeMoveSheetProps = {
  chequeId: string;
  /** The cheque's number, bank and party, in one line. */
  chequeTitle: string;
  dueDate: DateLike;
  /** Whether the cheque was recorded with a receipt or payment. */
  hasOrigin: boolean;
  /** The date of the cheque's last step, or null if there is none. The move cannot be dated earlier. */
  earliestDate: Date | null;
  /** The move to record. The sheet is open while this is not null. */
  move: ChequeMove | null;
  onClose: () => void;
  onSubmit: (input: ChequeMoveInput) => void;
  submitting: boolean;
  error: unknown;
};

/**
 * Asks for the date of a move and, if needed, its account and reason. If the request fails, the input is kept for a
 * retry.
 */
export function ChequeMoveSheet({
  chequeId,
  chequeTitle,
  dueDate,
  hasOrigin,
  earliestDate,
  move,
  onClose,
  onSubmit,
  submitting,
  error,
}: ChequeMoveSheetProps) {
  const form = useChequeMoveForm(move, { dueDate, earliest: earliestDate });
  const [isPicking, setIsPicking] = useState(false);
  const { account, accountTypes } = form;
  const accountTitle = chequeMoveAccountTitle(move?.account ?? "NONE");
  return (
    <>
      <ConfirmSheet
        isOpen={move !== null}
        onClose={onClose}
        title={move?.label ?? ""}
        description={`${chequeTitle}\n${move?.help ?? ""}`}
        confirmLabel={move?.label ?? "تایید"}
        onConfirm={() => move && onSubmit({ chequeId, toStatus: move.toStatus, ...form.values })}
        destructive={move?.destructive}
        confirmDisabled={!form.isValid}
        loading={submitting}
        error={error}
      >
        {accountTypes.length > 0 ? (
          <Field label={accountTitle}>
            <RecordPickerField
              icon={account ? accountIcon(account.type) : Landmark}
              value={account?.name}
              detail={account && [account.typeLabel, account.bankName].filter(Boolean).join(" · ")}
              placeholder={move?.accountRequired ? "انتخاب کنید" : "همان بانکی که چک به آن رفت"}
              accessibilityLabel={account ? `حساب: ${account.name}، تغییر` : "انتخاب حساب"}
              disabled={submitting}
              onPress={() => setIsPicking(true)}
            />
          </Field>
        ) : null}
        <Field label="تاریخ">
          <RecordChoiceChips
            options={form.dateChoices}
            value={form.values.date}
            onChange={form.setDate}
            accessibilityLabel="تاریخ"
            disabled={submitting}
          />
        </Field>
        {move?.reasonRequired ? (
          <ReasonField
            reason={form.reason}
            onChange={form.setReason}
            suggestions={chequeReasonSuggestions(move.toStatus)}
            placeholder="مثلاً کسری موجودی"
            disabled={submitting}
          />
        ) : null}
        {move?.toStatus === "CANCELLED" && hasOrigin ? (
          <Text className="text-[12px] text-muted-foreground">
            اگر چک را اشتباه نوشته‌اید، به‌جای ابطال در «سند مبدأ» «برگشت سند» را بزنید تا فاکتورش هم باز شود.
          </Text>
        ) : null}
      </ConfirmSheet>
      <AccountPickerSheet
        isOpen={isPicking}
        onClose={() => setIsPicking(false)}
        title={accountTitle}
        types={accountTypes}
        selectedId={form.values.accountId}
        onSelect={({ id }) => form.setAccountId(id)}
      />
    </>
  );
}

function Field({ label, children }: { label: string; children: ReactNode }) {
  return (
    <View className="gap-2">
      <Text className="text-[13px] text-muted-foreground">{label}</Text>
      {children}
    </View>
  );
}
