/*
 * Runs one card terminal checkout, named by `workflowId` in the route: it shows the total, the
 * attempts so far and the remaining amount, and lets the user collect, finish or go on without a
 * terminal. `useTerminalCheckout` holds the checkout and does the work, while this screen derives
 * which buttons are enabled. A press on one of the three actions first opens a dialog through
 * `ask`, and only its confirmation calls `perform`. Leaving the screen calls `work.leave`, from
 * the close button or the navigation listener.
 */
import { useLocalSearchParams, useNavigation, useRouter } from "expo-router";
import { useEffect, useEffectEvent, useState } from "react";
import { View } from "react-native";
import { within } from "@/core/within";
import type { TerminalCheckout, TerminalServerAttempt } from "@/domain/terminals/records";
import { tm } from "@/features/bank-terminals/kit/messages";
import { terminalStateLabel } from "@/features/bank-terminals/kit/state-labels";
import { TerminalChoices } from "@/features/bank-terminals/kit/terminal-choices";
import { TerminalFeedback } from "@/features/bank-terminals/kit/terminal-feedback";
import { TerminalPage } from "@/features/bank-terminals/kit/terminal-page";
import {
  TerminalButton,
  TerminalCard,
  TerminalInfoRow,
  TerminalText,
} from "@/features/bank-terminals/kit/terminal-parts";
import { isUncertain } from "@/features/bank-terminals/payment/payment-summary";
import { BoxedMoneyField } from "@/money/boxed-money-field";
import { usePriceFormatter } from "@/money/price-formatter";
import { AlertLine } from "@/ui/alert-line";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import {
  MobileScreenHeader,
  MobileScreenHeaderCloseAction,
  MobileScreenHeaderPrimaryAction,
} from "@/ui/header/screen-header";
import { type CheckoutAction, useTerminalCheckout } from "./use-terminal-checkout";

/**
 * One constant for the button, the dialog title and the hint about cash, so that the hint names
 * the button exactly as the user sees it.
 */
const WITHOUT_TERMINAL = "ادامه بدون کارتخوان";

/**
 * The dialog's title for each action. Because of the `Record` type, a new action without a title
 * does not compile.
 */
const QUESTION: Record<CheckoutAction, string> = {
  collect: tm.collect,
  finalize: tm.finalize,
  abandon: WITHOUT_TERMINAL,
};

/**
 * Time limit in milliseconds for `work.leave()` when the user closes the screen, so that a slow
 * answer does not keep them here.
 */
const LEAVING_MS = 3000;

/** Rounds to 2 decimals. Parses "1.005e2", because 1.005 * 100 is 100.49999999999999 and would round down. */
const toHundredths = (amount: number) => Math.round(Number(`${amount}e2`)) / 100;

/** Collects the amount of one sale or order on the shop's card terminals, in one or several payments. */
export function TerminalCheckoutScreen() {
  // Route parameters are text. A missing `branchId` becomes NaN in the call below, and a missing
  // `workflowId` an empty string, so the hook is called with a number and a string in any case.
  const { workflowId = "", branchId } = useLocalSearchParams<{ workflowId?: string; branchId?: string }>();
  const router = useRouter();
  const { formatPrice } = usePriceFormatter();
  const work = useTerminalCheckout(workflowId, Number(branchId));
  const { checkout, attempts, terminal, terminals, remaining, unresolved, isFinished, paidOrderId, busy } =
    work;
  const navigation = useNavigation();
  // An effect event always sees the latest `work`, so the listener below need not be added again
  // on each render. It passes true when the user goes back and false when the close button
  // replaces the screen.
  const leave = useEffectEvent(work.leave);
  useEffect(
    // The close button (REPLACE) opens the list of unfinished checkouts, so no warning is needed.
    () => navigation.addListener("beforeRemove", ({ data }) => void leave(data.action.type !== "REPLACE")),
    [navigation],
  );
  // Reload on focus, because a payment may have been settled meanwhile, on its details page or on another phone.
  const reload = useEffectEvent(work.reload);
  // `addListener` returns its own unsubscribe function, which the effect passes on as its cleanup.
  useEffect(() => navigation.addListener("focus", reload), [navigation]);
  // `leave` can run twice for one close: here, and again from the `beforeRemove` listener when
  // `replace` removes the screen.
  const close = async () => {
    // First let the checkout end, or the list that opens next would still show it as unfinished.
    await within(LEAVING_MS, work.leave(), () => {});
    // The user may have moved to another screen during the wait, and replacing that one would take
    // them away from it.
    if (navigation.isFocused()) router.replace("/bank-terminals/pending");
  };
  // Separate from `isAsking`, so that the dialog keeps its text while it fades out.
  const [asked, setAsked] = useState<CheckoutAction>("collect");
  const [isAsking, setIsAsking] = useState(false);
  // Only opens the dialog. Nothing is charged, finished or abandoned until the user confirms, and
  // the action performed is the one stored in `asked`.
  const ask = (action: CheckoutAction) => {
    setAsked(action);
    setIsAsking(true);
  };

  // Until the checkout has loaded there is no currency, and the fallback lets the amounts be
  // formatted meanwhile.
  const currencyCode = checkout?.currencyCode ?? "IRR";
  const amount = Number(work.amount);
  // With 100 remaining, 100 is accepted, but 0 and 101 are not. Text that is not a number becomes
  // NaN, which fails both comparisons.
  const isAmount = amount > 0 && amount <= remaining;
  // One successful attempt is enough. From then on the checkout can no longer be abandoned,
  // because money has been taken, and an existing order may be finished with an amount still
  // remaining.
  const hasMoney = attempts.some(({ bankState }) => bankState === "SUCCEEDED");
  // An existing order can be paid in part now and the rest later; a new sale must be fully paid here.
  const mayEnd = remaining === 0 || (checkout?.kind === "EXISTING_ORDER" && hasMoney);
  // All conditions must hold together. With 100 remaining and 60 typed, collecting is allowed; if
  // no attempt has succeeded yet, the hint about the rest also appears, because 60 is less than
  // 100.
  const canCollect = !busy && work.canPurchase && !unresolved && isAmount && !isFinished;
  // For a collection the dialog repeats the terminal's name and the amount on two lines, so the
  // user can compare both before the card is charged.
  const explanation: Record<CheckoutAction, string> = {
    collect: `${terminal?.name ?? ""}\n${formatPrice(amount, currencyCode)}`,
    finalize: tm.freeze,
    abandon: "قفل سفارش باز می‌شود و می‌توانید پول را از راه دیگری بگیرید.",
  };
  return (
    <View className="flex-1 bg-background">
      <MobileScreenHeader
        title={tm.terminalFlow}
        leftAction={
          <MobileScreenHeaderPrimaryAction
            label={tm.finalize}
            loading={busy}
            disabled={busy || unresolved || !mayEnd || !checkout || isFinished}
            onPress={() => ask("finalize")}
          />
        }
        rightAction={
          <MobileScreenHeaderCloseAction accessibilityLabel={tm.close} onPress={() => void close()} />
        }
      />
      <TerminalPage>
        <TerminalFeedback loading={work.isLoading || busy} error={work.error} />
        {work.native ? null : <TerminalText>{tm.nativeRequired}</TerminalText>}
        <TerminalText muted>{paidOrderId ? "پول این سفارش ثبت شده است." : tm.freeze}</TerminalText>
        {paidOrderId ? (
          <TerminalButton
            primary
            label="مشاهده سفارش"
            onPress={() =>
              router.dismissTo({ pathname: "/orders/[orderId]", params: { orderId: String(paidOrderId) } })
            }
          />
        ) : null}
        {checkout ? (
          <TerminalCard>
            <TerminalInfoRow
              label={`${tm.amount}:`}
              value={formatPrice(checkout.totalAmount, currencyCode)}
            />
            <TerminalInfoRow label={`${tm.remaining}:`} value={formatPrice(remaining, currencyCode)} />
            <TerminalText muted>{checkout.id}</TerminalText>
          </TerminalCard>
        ) : null}
        {attempts.map((attempt) => (
          <AttemptCard key={attempt.id} attempt={attempt} currencyCode={currencyCode} busy={busy} />
        ))}
        {terminals ? (
          <TerminalCard>
            {terminals.length > 0 ? (
              <TerminalChoices
                label="کارتخوان"
                options={terminals.map(({ id, name }) => ({ value: id, label: name }))}
                value={terminal?.id}
                disabled={busy}
                onChange={work.choose}
              />
            ) : (
              <TerminalText>{tm.empty}</TerminalText>
            )}
          </TerminalCard>
        ) : null}
        <TerminalText>{tm.amount}</TerminalText>
        <BoxedMoneyField
          accessibilityLabel={tm.amount}
          currencyCode={currencyCode}
          value={amount}
          onChangeValue={(value) => work.setAmount(String(value))}
        />
        {remaining > 0 && !Number.isInteger(remaining) ? (
          <TerminalButton
            label="پرداخت باقی‌مانده"
            disabled={busy}
            onPress={() => work.setAmount(String(toHundredths(remaining)))}
          />
        ) : null}
        {terminal && !work.canPurchase ? <TerminalText>{tm.uncertified}</TerminalText> : null}
        {canCollect && amount < remaining && !hasMoney ? (
          // While this checkout is open, the order accepts no other payments, such as cash.
          <AlertLine text={`${tm.restByCard} برای گرفتن پول نقد، «${WITHOUT_TERMINAL}» را بزنید.`} />
        ) : null}
        <TerminalButton primary label={tm.collect} disabled={!canCollect} onPress={() => ask("collect")} />
        <TerminalButton label={tm.retry} onPress={work.reload} />
        <TerminalButton
          label={WITHOUT_TERMINAL}
          disabled={busy || hasMoney || !work.native || isFinished}
          onPress={() => ask("abandon")}
        />
      </TerminalPage>
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        dismissible={false}
        title={QUESTION[asked]}
        description={explanation[asked]}
        confirmLabel={tm.confirm}
        cancelLabel="برگشت"
        onConfirm={() => work.perform(asked)}
      />
    </View>
  );
}

type AttemptCardProps = {
  attempt: TerminalServerAttempt;
  /**
   * Handed down from the checkout, so that an attempt is formatted in the same currency as the
   * totals above it.
   */
  currencyCode: TerminalCheckout["currencyCode"];
  /**
   * Holds back the advice to settle by the slip while work is running, because an uncertain state
   * may still change by itself.
   */
  busy: boolean;
};

/**
 * The bank's state and the posting state appear side by side because they are separate fields and
 * one does not imply the other. Only the bank's state decides which extra line is shown: a note
 * for a successful attempt, or advice for an uncertain one.
 */
function AttemptCard({ attempt, currencyCode, busy }: AttemptCardProps) {
  const router = useRouter();
  const { formatPrice } = usePriceFormatter();
  // `id` is all that the details page receives. When the user comes back from it, the focus
  // listener of the checkout screen reloads, so a state settled there shows up here.
  const { id, amount, bankState, postingState } = attempt;
  return (
    <TerminalCard>
      <TerminalText>
        {[
          formatPrice(amount, currencyCode),
          terminalStateLabel(bankState),
          terminalStateLabel(postingState),
        ].join(" · ")}
      </TerminalText>
      {bankState === "SUCCEEDED" ? <TerminalText muted>{tm.immutable}</TerminalText> : null}
      {isUncertain(bankState) && !busy ? <AlertLine text={tm.settleBySlip(tm.history)} /> : null}
      <TerminalButton
        label={tm.history}
        onPress={() => router.push({ pathname: "/bank-terminals/attempt", params: { id } })}
      />
    </TerminalCard>
  );
}
