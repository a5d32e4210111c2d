import { type Href, Redirect, useFocusEffect, useRouter } from "expo-router";
import Check from "lucide-react-native/icons/check";
import PartyPopper from "lucide-react-native/icons/party-popper";
import { useCallback, useState } from "react";
import { BackHandler, ScrollView, View } from "react-native";
import { canOpenHref } from "@/core/access/permission-checks";
import { OPEN_BALANCE_LABELS } from "@/domain/orders/open-balance";
import { faNumber } from "@/domain/text/fa-number";
import { usePriceFormatter } from "@/money/price-formatter";
import { PriceText } from "@/money/price-text";
import { AppButton } from "@/ui/app-button";
import { BottomBar } from "@/ui/bottom-bar";
import { MobileScreenHeader, MobileScreenHeaderCloseAction } from "@/ui/header/screen-header";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { titleOfSale } from "../completed-sale";
import type { CompletedSale } from "../sale";
import { useSellFlowStore } from "../store";
import { ReceiptCards } from "./receipt-cards";
import { useCountUp } from "./use-count-up";

/** The receipt after a sale, with buttons to view the recorded sale and to start the next one. */
export function OrderDoneScreen() {
  // Read only once. Otherwise, if `lastSale` were cleared while this screen animates out, the receipt would disappear
  // and the user would be redirected to `/order`.
  const [sale] = useState(() => useSellFlowStore.getState().lastSale);
  return sale ? <Receipt sale={sale} /> : <Redirect href="/order" />;
}

function Receipt({ sale }: { sale: CompletedSale }) {
  const router = useRouter();
  const record = recordOf(sale);
  const leave = () => router.dismissTo("/(tabs)/dashboard");
  useFocusEffect(
    useCallback(() => {
      // Android's back button must not return to the steps of the finished sale.
      const back = BackHandler.addEventListener("hardwareBackPress", () => {
        router.dismissTo("/(tabs)/dashboard");
        return true;
      });
      return () => back.remove();
    }, [router]),
  );
  return (
    <View className="flex-1 bg-background">
      <MobileScreenHeader
        showBorder={false}
        rightAction={<MobileScreenHeaderCloseAction accessibilityLabel="بستن" onPress={leave} />}
      />
      <ScrollView contentContainerClassName="gap-5 px-4 pb-6">
        <Result sale={sale} />
        {sale.firstSale ? <FirstSale /> : null}
        <ReceiptCards sale={sale} />
      </ScrollView>
      <BottomBar className="flex-row-reverse gap-3">
        {record && canOpenHref(String(record.href)) ? (
          <AppButton
            size="lg"
            variant="secondary"
            className="flex-1"
            label={record.label}
            onPress={() => router.dismissTo(record.href)}
          />
        ) : null}
        <AppButton
          size="lg"
          className="flex-1"
          label="سفارش جدید"
          onPress={() => router.dismissTo("/order")}
        />
      </BottomBar>
    </View>
  );
}

/** Returns the page that shows the recorded sale, or null if there is none. */
function recordOf({ orderId, deposit }: CompletedSale): { label: string; href: Href } | null {
  if (deposit) return { label: OPEN_BALANCE_LABELS.title, href: "/orders/open-balances" };
  return orderId === null ? null : { label: "مشاهده سفارش", href: `/orders/${orderId}` };
}

function Result({ sale }: { sale: CompletedSale }) {
  const { formatPrice } = usePriceFormatter();
  const counted = useCountUp(sale.total);
  return (
    <View className="items-center gap-1 pt-10 pb-4">
      <View className="mb-3 size-16 items-center justify-center rounded-full bg-success">
        <Icon as={Check} size={32} color="successForeground" strokeWidth={2.5} />
      </View>
      <Text accessibilityRole="header" className="font-medium text-[16px] text-center">
        {titleOfSale(sale)}
      </Text>
      <PriceText
        accessibilityLabel={formatPrice(sale.total)}
        className="text-[24px] text-center"
        unitClassName="text-[14px]"
      >
        {formatPrice(counted)}
      </PriceText>
      <Text className="font-num text-[13px] text-center text-muted-foreground">
        {`${faNumber(sale.count)} قلم`}
      </Text>
    </View>
  );
}

function FirstSale() {
  return (
    <View className="flex-row-reverse items-center gap-3 rounded-2xl bg-accent-soft p-4">
      <Icon as={PartyPopper} color="accentSoftForeground" />
      <Text className="flex-1 font-medium text-accent-soft-foreground">
        اولین فروش فروشگاه با این گوشی ثبت شد. مبارک باشد!
      </Text>
    </View>
  );
}
