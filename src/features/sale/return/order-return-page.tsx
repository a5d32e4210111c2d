import { useFocusEffect, useLocalSearchParams } from "expo-router";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import { useCallback, useEffect, useRef, useState } from "react";
import { ActivityIndicator, View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { useBusinessId } from "@/core/session/business-store";
import { useOrderReturnInfo } from "@/features/orders/order-queries";
import { MoneyScope } from "@/money/money-scope";
import { usePriceFormatter } from "@/money/price-formatter";
import { AppButton } from "@/ui/app-button";
import { EmptyState } from "@/ui/list/empty-state";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useSafeBack } from "@/ui/use-safe-back";
import { useIsUnderWay } from "../command-under-way";
import { ReturnOrderForm } from "./return-order-form";
import { returnSlot } from "./use-return-form";

export function OrderReturnPage() {
  const orderId = Number.parseInt(useLocalSearchParams<{ orderId: string }>().orderId, 10);
  const visit = useVisit();
  if (!(orderId > 0)) {
    return <Unavailable title="شناسه سفارش نامعتبر است" />;
  }
  return <OrderReturn key={`${orderId}-${visit}`} orderId={orderId} />;
}

/** Counts the user's visits to this page. Each visit reloads the form, as items may have been exchanged since. */
function useVisit(): number {
  const [visit, setVisit] = useState(0);
  const wasLeft = useRef(false);
  useFocusEffect(
    useCallback(() => {
      if (wasLeft.current) setVisit((count) => count + 1);
      return () => {
        wasLeft.current = true;
      };
    }, []),
  );
  return visit;
}

function OrderReturn({ orderId }: { orderId: number }) {
  const businessId = useBusinessId();
  const isSending = useIsUnderWay(returnSlot(businessId, orderId));
  // A return submitted on an earlier visit may still be in flight. Wait for it, as it changes what is left to return.
  const [isFree, setIsFree] = useState(!isSending);
  if (!isFree && !isSending) setIsFree(true);
  return isFree ? <FreshForm orderId={orderId} /> : <Loading />;
}

function FreshForm({ orderId }: { orderId: number }) {
  const {
    data: info,
    error,
    isSuccess,
    isError,
    isFetching,
    isFetchedAfterMount,
    refetch,
  } = useOrderReturnInfo(orderId);
  useEffect(() => {
    // The cached data may be outdated, and the same item must not be returned twice.
    void refetch({ cancelRefetch: false });
  }, [refetch]);
  // Once open, the form stays open even if a later refetch fails.
  const [isOpen, setIsOpen] = useState(false);
  if (!isOpen && isSuccess && isFetchedAfterMount) setIsOpen(true);
  const { businessCurrencyCode } = usePriceFormatter();
  if (isOpen && info)
    return (
      // Amounts are shown and entered in the order's currency, even if the business currency has changed since.
      <MoneyScope currency={info.currencyCode ?? businessCurrencyCode}>
        <ReturnOrderForm info={info} />
      </MoneyScope>
    );
  return isError && !isFetching ? (
    <Unavailable
      title="سفارش قابل مرجوعی یافت نشد"
      message={getUserFacingErrorMessage(error, "این سفارش در وضعیت قابل مرجوعی نیست")}
      onRetry={() => void refetch()}
    />
  ) : (
    <Loading />
  );
}

function Loading() {
  const { colors } = useTheme();
  return (
    <View className="flex-1 items-center justify-center gap-3 bg-background">
      <ActivityIndicator size="large" color={colors.accent} />
      <Text className="text-muted-foreground">در حال بارگذاری اطلاعات مرجوعی...</Text>
    </View>
  );
}

type UnavailableProps = { title: string; message?: string; onRetry?: () => void };

function Unavailable({ title, message, onRetry }: UnavailableProps) {
  const leave = useSafeBack();
  return (
    <View className="flex-1 justify-center bg-background">
      <EmptyState icon={CircleAlert} tone="danger" title={title} message={message}>
        <View className="mt-3 flex-row-reverse gap-2.5">
          {onRetry ? (
            <AppButton variant="outline" className="px-6" label="تلاش دوباره" onPress={onRetry} />
          ) : null}
          <AppButton variant="secondary" className="px-6" label="بازگشت" onPress={leave} />
        </View>
      </EmptyState>
    </View>
  );
}
