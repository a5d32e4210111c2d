/*
 * Edits the refund of one gateway payment without keeping any state of its own. The values come
 * from `refund`, and each edit goes back to the parent as a complete new `GatewayRefund`, which
 * comes in again as the next `refund`.
 */
import { View } from "react-native";
import { newStockDocumentId } from "@/domain/documents/stock-document-id";
import { ChoiceChip } from "@/ui/form/choice-chip";
import { FieldLabel, SheetTextInput } from "../money-sheet/fields";
import { exceedsRefundable, type GatewayRefund } from "./cancellation";
import { Note, OrderMoneyInput } from "./order-widgets";

type GatewayRefundFieldsProps = {
  refund: GatewayRefund;
  /**
   * Receives the whole refund, not only the changed part. Its `attemptId` stays the same, so the
   * parent can find the entry to replace.
   */
  onChange: (refund: GatewayRefund) => void;
  currency: string;
  money: (amount: bigint) => string;
};

/** Asks how much of a gateway payment to refund, and whether the provider is to refund it or the user already has. */
export function GatewayRefundFields({ refund, onChange, currency, money }: GatewayRefundFieldsProps) {
  const { name, bnpl, refundable, providerRefunds, amount, via, reference } = refund;
  // Refunding exactly the refundable amount is allowed; only more than that gives a warning.
  const isTooMuch = exceedsRefundable(refund);
  // Each edit takes a new `refundId`, so a changed refund never goes out under the id of its
  // earlier version.
  const change = (changes: Partial<GatewayRefund>) =>
    onChange({ ...refund, ...changes, refundId: newStockDocumentId() });
  // The choice of route appears only for an amount above 0, and the automatic route only if the
  // provider supports it. A typed reference survives a switch to `PROVIDER`, but `cancellationOf`
  // then sends null in its place.
  return (
    <>
      <FieldLabel>{`استرداد از ${name}`}</FieldLabel>
      <Note>
        {`قابل استرداد: ${money(refundable)}${bnpl ? " — خرید اعتباری؛ فقط از همین ارائه‌دهنده برمی‌گردد" : ""}`}
      </Note>
      <OrderMoneyInput
        value={amount}
        onChangeValue={(value) => change({ amount: value })}
        currencyCode={currency}
        accessibilityLabel={`مبلغ استرداد ${name}`}
        warn={isTooMuch}
      />
      {amount > 0 ? (
        <View className="flex-row-reverse flex-wrap gap-2">
          {providerRefunds ? (
            <ChoiceChip
              label="خودکار از درگاه"
              selected={via === "PROVIDER"}
              onPress={() => change({ via: "PROVIDER" })}
            />
          ) : null}
          <ChoiceChip
            label="از پنل درگاه برگرداندم"
            selected={via === "PANEL"}
            onPress={() => change({ via: "PANEL" })}
          />
        </View>
      ) : null}
      {amount > 0 && via === "PANEL" ? (
        <SheetTextInput
          value={reference}
          onChangeText={(text) => change({ reference: text })}
          placeholder="شمارهٔ پیگیری استرداد در پنل درگاه"
          accessibilityLabel={`شمارهٔ پیگیری استرداد ${name}`}
        />
      ) : null}
      {isTooMuch ? <Note tone="warning">بیش از مبلغ قابل استرداد این پرداخت است.</Note> : null}
    </>
  );
}
