/*
 * Shows the top of a party's page: the net balance with a sentence on who owes whom, any overdue
 * invoices, and buttons to call, text the balance or record a voucher. The sign of the net balance
 * decides the sentence: positive means the party owes the shop. The buttons depend on the party
 * having a mobile number and on the user's permissions, and the text button opens a sheet that
 * does the sending.
 */
import { useRouter } from "expo-router";
import Banknote from "lucide-react-native/icons/banknote";
import HandCoins from "lucide-react-native/icons/hand-coins";
import MessageSquare from "lucide-react-native/icons/message-square";
import Phone from "lucide-react-native/icons/phone";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { useState } from "react";
import { Linking, View } from "react-native";
import { usePermissions, useRouteAccess } from "@/core/access/permission-checks";
import { parseMoney, partyBalanceLabel, partyBalanceTone } from "@/domain/accounting/money-values";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { Amount } from "@/money/amount";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { Toast } from "@/ui/toast";
import type { PartyDetail } from "../../core/requests/parties";
import { FINANCE_ROUTES, recordVoucherHref, routePathOf, type VoucherDirection } from "../../core/routes";
import { Notice } from "../../kit/notice";
import { QuickActionButton } from "../../kit/quick-action-button";
import { BalanceSmsSheet } from "./balance-sms-sheet";

type DetailProps = { detail: PartyDetail };

export function PartyHero({ detail }: DetailProps) {
  const { party, balances } = detail;
  const net = parseMoney(balances?.net);
  return (
    <View className="gap-3 px-4 pt-4">
      <View className="gap-1 rounded-2xl border border-border bg-surface p-4">
        <Text className="text-[13px] text-muted-foreground">{captionOf(net)}</Text>
        <Amount value={net} tone={partyBalanceTone(net)} label={partyBalanceLabel(net)} size="hero" />
        <Overdue balances={balances} />
      </View>
      <PartyActions detail={detail} />
      {party.mobile ? null : (
        <Notice text="برای تماس و پیامک، شماره موبایل این شخص را در «ویترین»، بخش «مشتریان» یا «تامین‌کنندگان»، ثبت کنید." />
      )}
      <Text accessibilityRole="header" className="mt-2 px-1 font-bold text-[15px]">
        صورتحساب
      </Text>
    </View>
  );
}

/**
 * For example, 500 gives "owes you", -500 gives "you owe" and 0 gives "settled". NaN fails all
 * three comparisons and gets the neutral "مانده حساب", so an unreadable balance is not reported as
 * a debt or as settled.
 */
function captionOf(net: number): string {
  if (net === 0) return "حساب این شخص تسویه است";
  if (net > 0) return "این شخص به شما بدهکار است";
  return net < 0 ? "شما به این شخص بدهکارید" : "مانده حساب";
}

function Overdue({ balances }: Pick<PartyDetail, "balances">) {
  // Written as a negated `> 0` so that NaN hides the line as well; `<= 0` would be false for NaN
  // and let it through.
  if (!(parseMoney(balances?.overdueAmount) > 0)) return null;
  return (
    <View className="flex-row-reverse items-center gap-1.5">
      <Icon as={TriangleAlert} size={ICON_SIZE.sm} color="warningText" />
      <Text className="shrink text-[13px] text-warning-text">
        {`${toPersianNumber(balances?.overdueCount ?? 0)} فاکتور سررسیدگذشته`}
      </Text>
      <Amount value={balances?.overdueAmount} tone="plain" size="sm" />
    </View>
  );
}

function PartyActions({ detail }: DetailProps) {
  const router = useRouter();
  // While permissions are still `unknown`, the text button is shown and not hidden.
  const { can, unknown } = usePermissions();
  const { canOpen } = useRouteAccess();
  const [isTexting, setIsTexting] = useState(false);
  const { id, mobile } = detail.party;
  // Doubles as the accessibility hint that tells screen reader users why the call and text buttons
  // are disabled.
  const noNumber = mobile ? undefined : "شماره موبایلی ثبت نشده است";
  // Returns a press handler for the given direction, so receipt and payment share one route
  // builder with the party already filled in.
  const record = (direction: VoucherDirection) => () => router.push(recordVoucherHref(direction, id));
  return (
    <View className="flex-row-reverse flex-wrap gap-2.5">
      <QuickActionButton
        icon={Phone}
        compact
        style={TWO_A_LINE}
        label="تماس"
        accessibilityHint={noNumber}
        disabled={!mobile}
        onPress={() => call(mobile ?? "")}
      />
      {can("parties.manage") || unknown ? (
        <QuickActionButton
          icon={MessageSquare}
          compact
          style={TWO_A_LINE}
          label="پیامک مانده"
          accessibilityHint={noNumber ?? "ارسال مانده با پیامک"}
          disabled={!mobile}
          onPress={() => setIsTexting(true)}
        />
      ) : null}
      {canOpen(routePathOf(FINANCE_ROUTES.recordVoucher)) ? (
        <>
          <QuickActionButton
            icon={HandCoins}
            label="ثبت دریافت"
            onPress={record("RECEIPT")}
            compact
            style={TWO_A_LINE}
          />
          <QuickActionButton
            icon={Banknote}
            label="ثبت پرداخت"
            onPress={record("PAYMENT")}
            compact
            style={TWO_A_LINE}
          />
        </>
      ) : null}
      <BalanceSmsSheet detail={detail} isOpen={isTexting} onClose={() => setIsTexting(false)} />
    </View>
  );
}

/**
 * Opening the address rejects if the device cannot handle `tel:` links, as on many tablets. The
 * button does not wait for the promise, so the error has to be caught here or it would go
 * unhandled.
 */
async function call(mobile: string) {
  try {
    await Linking.openURL(`tel:${mobile}`);
  } catch {
    Toast.show({ type: "error", text1: "تماس برقرار نشد", text2: "این دستگاه نمی‌تواند تماس بگیرد." });
  }
}

/**
 * Two buttons take 90% of the width and leave room for the gap; a third would need 135%, so it
 * wraps to the next line.
 */
const TWO_A_LINE = { flexBasis: "45%" } as const;
