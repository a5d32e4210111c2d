/*
 * Shows one voucher by the id in the route. FinanceRecordScreen receives the query and passes the
 * loaded voucher to the render function, so the sections below it can rely on having one. Hero and
 * Details keep no state and derive their wording from the direction and from whether there is a
 * party.
 */
import { useLocalSearchParams } from "expo-router";
import HandCoins from "lucide-react-native/icons/hand-coins";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import type { TreasuryVoucher } from "@/domain/accounting/document-records";
import { voucherNumberLabel } from "@/domain/accounting/document-status";
import { formatJalaliLabel, toPersianNumber } from "@/domain/dates/finance-labels";
import { StatusChip } from "@/ui/list/status-chip";
import { FINANCE_ROUTES } from "../../core/routes";
import { useVoucher } from "../../documents/api";
import { DocumentFacts, journalEntryFact } from "../../documents/detail/document-facts";
import { DocumentHero } from "../../documents/detail/document-hero";
import { awaitsInvoice, voucherCounterLabel, voucherTitle } from "../../documents/voucher-texts";
import { FinanceRecordScreen } from "../../kit/record-screen";
import { DocumentStatusChip } from "../../kit/status-chip";
import { VoucherActions } from "./voucher-actions";
import { Allocations, Lines } from "./voucher-sections";

/** One receipt or payment. */
export function VoucherScreen() {
  const params = useLocalSearchParams<{ voucherId: string | string[] }>();
  // A route parameter can be a string or an array, and wrapping and flattening brings both to one
  // list: "v1" gives "v1", and ["v1", "v2"] also gives "v1". Without the parameter, the hook
  // receives undefined.
  const query = useVoucher([params.voucherId].flat()[0]);
  return (
    <FinanceRecordScreen
      query={query}
      title={query.data ? voucherTitle(query.data) : "سند دریافت یا پرداخت"}
      icon={HandCoins}
      fallbackHref={FINANCE_ROUTES.documents}
    >
      {(voucher) => (
        <>
          <Hero voucher={voucher} />
          <VoucherActions voucher={voucher} />
          <Details voucher={voucher} />
          <Lines voucher={voucher} />
          <Allocations voucher={voucher} />
        </>
      )}
    </FinanceRecordScreen>
  );
}

type VoucherProps = { voucher: TreasuryVoucher };

/**
 * The warning chip needs the posted status as well as awaitsInvoice, so a draft or a reversed
 * voucher does not show it even if its money is unallocated.
 */
function Hero({ voucher }: VoucherProps) {
  const { direction, status, total, event } = voucher;
  return (
    <DocumentHero
      label={heroLabel(voucher)}
      amount={total}
      tone={direction === "RECEIPT" ? "in" : "out"}
      isReversed={status === "REVERSED"}
      reversal={voucher}
      event={event}
    >
      <DocumentStatusChip status={status} />
      {status === "POSTED" && awaitsInvoice(voucher) ? (
        <StatusChip icon={TriangleAlert} tone="warning" label="تخصیص‌نیافته" className="self-end" />
      ) : null}
    </DocumentHero>
  );
}

/**
 * A party takes precedence, then the counter label, and the bare direction label is the last
 * resort. A payment to a party named X reads "پرداخت به X", while without a party a counter label
 * Y is appended after "بابت".
 */
function heroLabel(voucher: TreasuryVoucher): string {
  const { party, direction, directionLabel } = voucher;
  if (party) return `${direction === "RECEIPT" ? "دریافت از" : "پرداخت به"} ${party.displayName}`;
  const counter = voucherCounterLabel(voucher);
  return counter ? `${directionLabel} بابت ${counter}` : directionLabel;
}

function Details({ voucher }: VoucherProps) {
  // The model picks the number's format: a "PAYMENT" shows its plain number in Persian digits, and
  // other models go through voucherNumberLabel.
  const { model, number, direction, party, description, effectiveDate, journalEntry } = voucher;
  // Used only when there is no party, so the list has either a party fact or a counter fact, not
  // both. With neither, or without a description, a falsy entry stays in the list, which
  // DocumentFacts therefore has to accept. A party without an id keeps its name but gets no path
  // to open.
  const counter = voucherCounterLabel(voucher);
  return (
    <DocumentFacts
      facts={[
        {
          label: "شماره",
          value: model === "PAYMENT" ? toPersianNumber(number) : voucherNumberLabel(voucher),
        },
        { label: "تاریخ", value: formatJalaliLabel(effectiveDate) },
        party
          ? {
              label: direction === "RECEIPT" ? "از طرف" : "در وجه",
              value: party.displayName,
              path: party.id && FINANCE_ROUTES.party(party.id),
            }
          : counter && { label: "بابت", value: counter },
        description && { label: "شرح", value: toPersianNumber(description) },
        journalEntryFact(journalEntry),
      ]}
    />
  );
}
