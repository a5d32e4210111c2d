/*
 * Lets the user pick a credit package and start paying for it. The sizes are fixed here, while the
 * prices and the permission to buy come from the loaded options; the chosen size, the busy flags
 * and the actions come from the `purchase` object. Choosing a row calls `setSegments`, which
 * changes the price on the pay button, and pressing that button calls `buy`.
 */
import { Pressable, View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import type { SmsPurchaseOptions } from "./credit-records";
import { ActionButton, RetryState, Waiting } from "./credit-widgets";
import type { CreditPurchase } from "./use-credit-purchase";

/** The package sizes on offer, in SMS segments. Their prices come from the server. */
export const SMS_CREDIT_PACKAGES = [200, 500, 1000, 5000];

/**
 * Keyed by the reason code that the server sends. A code without an entry gives undefined, and
 * then no notice is shown.
 */
const UNAVAILABLE = new Map([
  ["PRICE_NOT_CONFIGURED", "تعرفه پیامک هنوز تنظیم نشده است. خرید اعتبار فعلاً در دسترس نیست."],
  ["GATEWAY_NOT_CONFIGURED", "درگاه پرداخت شارژ پیامک هنوز آماده نیست."],
  ["SALES_DISABLED", "خرید اعتبار پیامک فعلاً غیرفعال است."],
]);

/**
 * The permission is tested first, so a user who may not buy reads that only the owner can,
 * whatever the reason code says. The comparison with true means that a missing flag also counts as
 * no permission.
 */
const availabilityText = ({ canPurchase, unavailableReason }: SmsPurchaseOptions) =>
  canPurchase === true
    ? UNAVAILABLE.get(unavailableReason ?? "")
    : "شارژ اعتبار پیامک فقط برای مالک کسب‌وکار در دسترس است.";

export function PackageChoice({ purchase }: { purchase: CreditPurchase }) {
  const { options, segments, setSegments, hasUnresolved, isPaying, isBusy, canPay, buy } = purchase;
  if (options.isLoading) return <Waiting />;
  if (!options.data) {
    return <RetryState message="دریافت بسته‌های پیامک انجام نشد" onRetry={() => void options.refetch()} />;
  }
  // Matches by size, not by position. If the server offers only 500 segments for 90000,
  // priceOf(500) is 90000 and priceOf(200) is undefined: the 200 row then says that no price is
  // set, and choosing it disables the pay button.
  const priceOf = (size: number) => options.data.packages.find((one) => one.segments === size)?.totalToman;
  const price = priceOf(segments);
  const notice = availabilityText(options.data);
  return (
    <View className="gap-3">
      <View accessibilityRole="radiogroup" className="gap-2">
        {SMS_CREDIT_PACKAGES.map((size) => (
          <PackageRow
            key={size}
            size={size}
            price={priceOf(size)}
            isChosen={size === segments}
            disabled={isBusy}
            onPress={() => setSegments(size)}
          />
        ))}
      </View>
      {notice ? <Text className="text-[13px] text-warning-text">{notice}</Text> : null}
      {hasUnresolved ? (
        <Text className="text-[13px] text-warning-text">
          نتیجه پرداخت قبلی هنوز مشخص نیست. پیش از خرید بسته دیگری، پرداخت‌ها را بررسی کنید.
        </Text>
      ) : null}
      <ActionButton
        primary
        label={
          isPaying
            ? "در حال باز کردن درگاه"
            : price === undefined
              ? "پرداخت و شارژ اعتبار"
              : `پرداخت ${faNumber(price)} تومان`
        }
        disabled={!canPay || price === undefined}
        onPress={buy}
      />
    </View>
  );
}

/**
 * `price` is undefined when the server offers no package of this size. The row can still be chosen
 * then, as only `disabled` blocks it.
 */
type PackageRowProps = {
  size: number;
  price?: number;
  isChosen: boolean;
  disabled: boolean;
  onPress: () => void;
};

function PackageRow({ size, price, isChosen, disabled, onPress }: PackageRowProps) {
  const { moneyOut } = useTheme().colors;
  const name = `${faNumber(size)} پیامک`;
  // Compares with undefined rather than testing for truth, so a price of 0 would still be shown as
  // a price.
  const cost = price === undefined ? "تعرفه تعیین نشده" : `${faNumber(price)} تومان`;
  return (
    <Pressable
      accessibilityRole="radio"
      accessibilityLabel={price === undefined ? name : `${name}، ${cost}`}
      aria-checked={isChosen}
      disabled={disabled}
      onPress={withSelection(onPress)}
      className={cn(
        "min-h-[52px] flex-row-reverse items-center justify-between gap-3 rounded-xl border px-4 active:opacity-80 disabled:opacity-60",
        isChosen ? "border-link bg-accent-soft" : "border-border bg-surface",
      )}
    >
      <Text className={cn("font-num-medium", isChosen && "text-accent-soft-foreground")}>{name}</Text>
      <Text
        className={cn("font-num text-[13px]", price === undefined && "text-muted-foreground")}
        style={price !== undefined && { color: moneyOut }}
      >
        {cost}
      </Text>
    </Pressable>
  );
}
