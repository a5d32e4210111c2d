/*
 * Renders two sections of a voucher: how the money moved and which invoices it settled. Each maps
 * its records to rows for AmountRows, may append one extra row with a fixed key, and renders
 * nothing when it has nothing to show.
 */
import type { TreasuryVoucher } from "@/domain/accounting/document-records";
import { parseMoney } from "@/domain/accounting/money-values";
import { formatJalaliLabel, toPersianNumber } from "@/domain/dates/finance-labels";
import { Text } from "@/ui/text";
import { AmountRows } from "../../documents/detail/amount-rows";
import { allocationTitle, awaitsInvoice, voucherLineDetail } from "../../documents/voucher-texts";
import { FinanceSection } from "../../kit/section";

type VoucherProps = { voucher: TreasuryVoucher };

/** How the money was paid, such as in cash or by cheque, and the settlement discount if there is one. */
export function Lines({ voucher: { direction, lines, settlementDiscount } }: VoucherProps) {
  // This also hides the discount, which is shown only alongside at least one line.
  if (lines.length === 0) return null;
  const ways = lines.map((line) => ({
    key: line.id,
    title: line.methodLabel,
    subtitle: voucherLineDetail(line),
    amount: line.amount,
  }));
  // Appended after the lines only if the parsed amount is above zero. It does not count as a line:
  // two lines and a discount give three rows, but the subtitle still says two.
  const discount = { key: "discount", title: "تخفیف تسویه", amount: settlementDiscount };
  return (
    <FinanceSection
      title={direction === "RECEIPT" ? "نحوهٔ دریافت" : "نحوهٔ پرداخت"}
      subtitle={lines.length > 1 ? `${toPersianNumber(lines.length)} ردیف` : undefined}
    >
      <AmountRows rows={parseMoney(settlementDiscount) > 0 ? [...ways, discount] : ways} />
    </FinanceSection>
  );
}

/** The invoices that the voucher settled, and the amount that is left for later ones. */
export function Allocations({ voucher }: VoucherProps) {
  const { direction, allocations = [], unallocated } = voucher;
  // With no allocations, this flag decides between two outcomes: if money is left, the section
  // shows the single leftover row and a note that no invoice is settled yet, and otherwise the
  // section disappears.
  const isMoneyLeft = awaitsInvoice(voucher);
  if (allocations.length === 0 && !isMoneyLeft) return null;
  const settled = allocations.map((allocation) => ({
    key: allocation.id,
    title: allocationTitle(allocation),
    subtitle: formatJalaliLabel(allocation.allocatedAt),
    amount: allocation.amount,
  }));
  // Money left from a receipt is labelled as received in advance, and money left from a payment as
  // paid in advance. The row comes last and is not counted in the subtitle, which covers settled
  // invoices only.
  const left = {
    key: "unallocated",
    title: "مبلغ تخصیص‌نیافته",
    subtitle: `${direction === "RECEIPT" ? "پیش‌دریافت" : "پیش‌پرداخت"}؛ با فاکتور بعدی تسویه می‌شود`,
    amount: unallocated,
  };
  return (
    <FinanceSection
      title="تسویهٔ فاکتورها"
      subtitle={allocations.length > 0 ? `${toPersianNumber(allocations.length)} قلم تسویه شد` : undefined}
    >
      <AmountRows rows={isMoneyLeft ? [...settled, left] : settled} />
      {allocations.length === 0 ? (
        <Text className="px-5 text-[12px] text-muted-foreground">
          این سند هنوز به هیچ فاکتوری تخصیص نیافته است.
        </Text>
      ) : null}
    </FinanceSection>
  );
}
