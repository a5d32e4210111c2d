/*
 * Shows each return request of an order with its goods, refund and dates, and offers buttons for
 * the statuses it can move to next. The permission check comes first, then returnMoves picks the
 * statuses from the order and the current status. A press passes the request's id and the new
 * status to the caller, which carries out the move. Names of the branch and variants are looked up
 * once for the whole card.
 */
import { Pressable, View } from "react-native";
import Animated from "react-native-reanimated";
import type { OrderReturnRequest } from "@/domain/orders/records";
import { type ReturnStatus, returnStatusLabels } from "@/domain/orders/status";
import { faNumber } from "@/domain/text/fa-number";
import { useVariantAttributes } from "@/features/inventory/variant-lookup";
import { useBranchName } from "@/records/branches/use-branch-name";
import { cn } from "@/ui/cn";
import { type ChipTone, StatusChip } from "@/ui/list/status-chip";
import { Ltr } from "@/ui/ltr";
import { InfoRow, SectionCard, SubCard } from "@/ui/section-card";
import { Text } from "@/ui/text";
import { orderDate } from "../order-dates";
import { MOVING_ROW } from "./moving-row";
import { isRefusal, returnMoves } from "./primary-action";
import type { OrderView } from "./use-order-view";

/**
 * The full Record makes the compiler demand a tone for each new status. The "faint" fallback at
 * the chip covers a value that arrives at run time without being in the type.
 */
const TONES: Record<ReturnStatus, ChipTone> = {
  REQUESTED: "warning",
  IN_PROGRESS: "accent",
  INSPECTION_COMPLETE: "accent",
  RETURNED: "success",
  CANCELLED: "danger",
  DECLINED: "danger",
};

type ReturnsCardProps = {
  view: OrderView;
  /**
   * One flag for the whole card: while it is true, the buttons of all requests are disabled, not
   * just those of the request being moved.
   */
  isMoving: boolean;
  /**
   * The status is the one to move to, not the current one.
   */
  onMove: (requestId: number, status: ReturnStatus) => void;
};

/** All returns of the order, including cancelled and declined ones. */
export function ReturnsCard({ view: { order, formatPrice, may }, isMoving, onMove }: ReturnsCardProps) {
  const canMove = may("payments.refund", "pos.return");
  const branchName = useBranchName(order.branchId);
  // Hooks must not run inside the map below, where the number of calls would change with the
  // number of requests. So this one takes the variants of all order items at once, and each
  // returned line finds its attributes by variantId.
  const attributes = useVariantAttributes(order.items.map(({ variant }) => variant));
  return (
    <SectionCard title="مرجوعی‌ها">
      {order.returnRequests?.map((request) => {
        const { id, status, items, reason, notes } = request;
        // Without the permission the list is empty, which hides both the buttons and the note
        // about stock and accounts. The note also needs at least one move that is not a refusal,
        // so a request that can only be refused shows buttons without it.
        const moves = canMove ? returnMoves(order, status) : [];
        // Takes only the layout animation, so a card glides to its new place when another one
        // changes height, for example after its buttons disappear.
        return (
          <Animated.View key={id} layout={MOVING_ROW.layout}>
            <SubCard>
              <View className="flex-row-reverse items-center justify-between gap-3">
                <Ltr className="font-num-medium text-[13px]">{`درخواست #${id}`}</Ltr>
                <StatusChip tone={TONES[status] ?? "faint"} label={returnStatusLabels[status] ?? status} />
              </View>
              {items.map((line) => {
                // Uses || so that an empty name also falls back to the general word for a product.
                const name = line.variant?.product?.name || "محصول";
                // Dropping empty parts avoids a dangling comma: "پیراهن" with "سفید، M" gives
                // "پیراهن، سفید، M", and without attributes just "پیراهن".
                const goods = [name, attributes[line.variantId]].filter(Boolean).join("، ");
                return <InfoRow key={line.id} label="کالا" value={`${faNumber(line.quantity)} × ${goods}`} />;
              })}
              {branchName && !isRefusal(status) ? <InfoRow label="به موجودی" value={branchName} /> : null}
              {reason ? <InfoRow label="دلیل" value={reason} /> : null}
              {notes ? <InfoRow label="توضیحات" value={notes} /> : null}
              <InfoRow
                label="مبلغ مرجوعی"
                value={formatPrice(
                  refundOf(request, order.total),
                  request.currencyCode ?? order.currencyCode,
                )}
              />
              <InfoRow label="روش بازپرداخت" value={request.refundPaymentMethod?.name ?? "—"} />
              <InfoRow label="تاریخ" value={orderDate(request.requestedAt ?? request.createdAt)} />
              {moves.some((next) => !isRefusal(next)) ? (
                <Text className="text-[12px] text-muted-foreground">
                  موجودی و حساب با «مرجوعی انجام شد» به‌روز می‌شوند.
                </Text>
              ) : null}
              {moves.length > 0 ? (
                <View className="flex-row-reverse flex-wrap gap-2 pt-1">
                  {moves.map((next) => (
                    <MoveButton
                      key={next}
                      status={next}
                      disabled={isMoving}
                      onPress={() => onMove(id, next)}
                    />
                  ))}
                </View>
              ) : null}
            </SubCard>
          </Animated.View>
        );
      })}
    </SectionCard>
  );
}

/** The return's refund amount, else the items' price, at most the order's total. Null if a price is unknown. */
function refundOf({ refundAmount, items }: OrderReturnRequest, orderTotal = Infinity): number | null {
  // Compares with undefined so that a stated refund of 0 is kept instead of being replaced by the
  // items' price. A stated amount is not capped by the order's total.
  if (refundAmount !== undefined) return refundAmount;
  // One unknown price makes the whole sum unknown; counting it as 0 would show too small a refund.
  if (items.some(({ unitPrice }) => unitPrice === undefined)) return null;
  const price = items.reduce((sum, { quantity, unitPrice = 0 }) => sum + quantity * unitPrice, 0);
  // The items' price can exceed what the order cost, for example after a discount: 2 × 150 + 1 ×
  // 100 = 400, but with an order total of 350 the result is 350. If the total is undefined, the
  // default Infinity leaves the sum uncapped.
  return Math.min(price, orderTotal);
}

type MoveButtonProps = { status: ReturnStatus; disabled: boolean; onPress: () => void };

/**
 * The label and colours belong to the status that the press leads to, so a refusal is red before
 * it happens.
 */
function MoveButton({ status, disabled, onPress }: MoveButtonProps) {
  const label = returnStatusLabels[status];
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      disabled={disabled}
      hitSlop={4}
      onPress={onPress}
      className={cn(
        "min-h-9 justify-center rounded-full border px-3.5 active:opacity-70",
        isRefusal(status) ? "border-danger" : "border-border",
        disabled && "opacity-50",
      )}
    >
      <Text className={cn("font-medium text-[12px]", isRefusal(status) && "text-danger-text")}>{label}</Text>
    </Pressable>
  );
}
