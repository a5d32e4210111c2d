/*
 * Asks for confirmation before texting a party their balance, then shows a toast with the outcome.
 * Confirming runs the mutation, and its reply goes through `unsentReason` to tell a sent message
 * from one that was accepted but not sent. A thrown error is split again, into a plain failure and
 * one where the outcome is unknown.
 */
import { View } from "react-native";
import { isInDoubt } from "@/core/http/reply";
import { partyBalanceLabel, partyBalanceTone } from "@/domain/accounting/money-values";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { Amount } from "@/money/amount";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { Text } from "@/ui/text";
import { Toast } from "@/ui/toast";
import type { PartyDetail } from "../../core/requests/parties";
import { actionErrorMessage, showActionSuccess } from "../../kit/action-outcome";
import { ConfirmSheet } from "../../kit/confirm-sheet";
import { useSendBalanceSms } from "../../party-api";
import { unsentReason } from "./balance-sms";

type BalanceSmsSheetProps = { detail: PartyDetail; isOpen: boolean; onClose: () => void };

export function BalanceSmsSheet({ detail, isOpen, onClose }: BalanceSmsSheetProps) {
  const sms = useSendBalanceSms();
  const { party, balances } = detail;
  const net = balances?.net;
  const { submit: send, isSubmitting } = useSubmitOnce(async () => {
    try {
      const { result, message } = await sms.mutateAsync(party.id);
      // Runs after the reply arrives, so a failed request leaves the sheet open and the user can
      // try again from it.
      onClose();
      // A request can succeed without a text going out: a status of REJECTED or one starting with
      // SKIPPED_ yields a reason, shown as information and not as an error.
      const reason = unsentReason(result.status ?? "", message);
      if (reason === null) showActionSuccess("مانده با پیامک ارسال شد", message);
      else Toast.show({ type: "info", text1: "پیامک ارسال نشد", text2: reason });
    } catch (error) {
      // An error in doubt gets its own wording, because calling it a failure would invite a second
      // send and the party could get the text twice.
      haptic.error();
      Toast.show(
        isInDoubt(error)
          ? {
              type: "error",
              text1: "معلوم نشد پیامک ارسال شد یا نه",
              text2: "شاید فرستاده شده باشد؛ پیش از ارسال دوباره از گیرنده بپرسید.",
            }
          : { type: "error", text1: "پیامک ارسال نشد", text2: actionErrorMessage(error) },
      );
    }
  });
  return (
    <ConfirmSheet
      isOpen={isOpen}
      onClose={onClose}
      title="ارسال مانده با پیامک"
      description={`ماندهٔ حساب «${party.displayName}» به شمارهٔ ${toPersianNumber(party.mobile ?? "")} پیامک می‌شود.`}
      confirmLabel="ارسال پیامک"
      onConfirm={send}
      loading={isSubmitting}
    >
      <View className="flex-row-reverse items-center justify-between gap-3 rounded-xl border border-border bg-surface px-4 py-3">
        <Text className="text-[13px] text-muted-foreground">ماندهٔ فعلی</Text>
        <Amount
          value={net}
          tone={partyBalanceTone(net)}
          label={partyBalanceLabel(net)}
          size="lg"
          align="left"
        />
      </View>
    </ConfirmSheet>
  );
}
