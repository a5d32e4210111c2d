import { useCallback } from "react";
import type { ProductRecord } from "@/domain/catalog/product-record";
import { convertsWithoutRate } from "@/domain/money/format";
import { useLivePrices } from "@/money/live-prices";
import { useMoneyDisplay } from "@/money/money-display";
import { usePriceFormatter } from "@/money/price-formatter";

export type CardPrice = {
  text: string;
  /** The price in its own, foreign currency. Set only if `text` shows it converted to the business currency. */
  original?: string;
};

type CatalogPrice = NonNullable<ProductRecord["catalogPrice"]>;

type MoneyTexts = {
  businessCode: string;
  format: ReturnType<typeof useMoneyDisplay>["format"];
  formatPrice: ReturnType<typeof usePriceFormatter>["formatPrice"];
  liveOf: ReturnType<typeof useLivePrices>["liveOf"];
};

/** The texts for the price on a product's card. A foreign price is also converted, if a rate is known. */
export function cardPrice({ price, currency, amount }: CatalogPrice, money: MoneyTexts): CardPrice {
  const isForeign = !convertsWithoutRate(currency?.code, money.businessCode);
  const worth = amount ?? (isForeign ? money.liveOf(price, currency.code)?.amount : null) ?? null;
  const original = currency ? money.format(price, currency.code) : "";
  if (worth === null) return { text: original };
  const text = money.formatPrice(Math.round(worth));
  return isForeign ? { text, original } : { text };
}

export function useCardPrice(): (price: CatalogPrice) => CardPrice {
  const { business, format } = useMoneyDisplay();
  const { formatPrice } = usePriceFormatter();
  const { liveOf } = useLivePrices();
  return useCallback(
    (price) => cardPrice(price, { businessCode: business.code, format, formatPrice, liveOf }),
    [business.code, format, formatPrice, liveOf],
  );
}
