import ShoppingCart from "lucide-react-native/icons/shopping-cart";
import { useState } from "react";
import { View } from "react-native";
import type { CheckoutLink } from "@/domain/inbox/records";
import { faNumber } from "@/domain/text/fa-number";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { priceText } from "../amount-text";
import { formatAhead } from "../times";
import { OpenLink } from "./open-link";

const MOST_ITEMS = 4;

/** A filled cart that the customer can pay for in the online store. */
export function CheckoutLinkView({ link, width }: { link: CheckoutLink; width: number }) {
  const [now] = useState(() => Date.now());
  const { items, subtotal, expiresAt, url } = link;
  const isExpired = Date.parse(expiresAt) < now;
  return (
    <View className="gap-2 rounded-2xl border border-border bg-surface p-3" style={{ width }}>
      <View className="flex-row-reverse items-center gap-2">
        <View className="size-9 items-center justify-center rounded-xl bg-accent-soft">
          <Icon as={ShoppingCart} color="accentSoftForeground" />
        </View>
        <Text className="flex-1 font-num-bold">{`لینک خرید، ${faNumber(items.length)} قلم`}</Text>
      </View>
      {items.slice(0, MOST_ITEMS).map(({ variantId, title, variantLabel, quantity }) => (
        <View key={variantId} className="flex-row-reverse items-center gap-2">
          <Text numberOfLines={2} className="flex-1 text-[13px]">
            {variantLabel ? `${title} (${variantLabel})` : title}
          </Text>
          <Text className="font-num text-[13px] text-muted-foreground">{`×${faNumber(quantity)}`}</Text>
        </View>
      ))}
      {items.length > MOST_ITEMS ? (
        <Text className="font-num text-[12px] text-muted-foreground">
          {`و ${faNumber(items.length - MOST_ITEMS)} قلم دیگر`}
        </Text>
      ) : null}
      <View className="flex-row-reverse items-center justify-between border-t border-separator pt-2">
        <Text className="text-[12px] text-muted-foreground">جمع تقریبی</Text>
        <Text className="font-num-bold text-[14px]">{priceText(subtotal)}</Text>
      </View>
      <Text
        className={isExpired ? "text-[12px] text-warning-text" : "font-num text-[12px] text-muted-foreground"}
      >
        {isExpired ? "منقضی شده" : `اعتبار تا ${formatAhead(expiresAt, now)}`}
      </Text>
      <OpenLink url={url} label="باز کردن سبد در فروشگاه" />
    </View>
  );
}
