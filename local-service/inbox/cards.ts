/*
 * Builds what staff can send to a customer in a chat: a card for a product variant and a link to a
 * filled cart. Both start from variant ids and look them up in the shop's catalog. checkoutLink
 * reuses the cards for titles and discounted prices, so the two agree. Nothing is stored here.
 */
import { randomUUID } from "node:crypto";
import type { CheckoutItem, CheckoutLink, LabelledAmount, ProductCard } from "@/domain/inbox/records";
import { sandboxDomain } from "@/domain/sandbox/site-address";
import { catalogOf } from "../catalog/records";
import { businessCurrencyOf, toBusinessAmount } from "../money";
import { pictureOf } from "../sample/pictures";
import type { Place } from "../shop";

const LINK_DAYS = 3;
/**
 * One day in milliseconds.
 */
const DAY = 86_400_000;

const storeOf = ({ business }: Place) => `https://${sandboxDomain(business.slug)}`;

function find(place: Place, variantId: number) {
  for (const product of catalogOf(place).products) {
    const variant = product.variants.find(({ id }) => id === variantId);
    if (variant) return { product, variant };
  }
  return null;
}

/**
 * Keeps an unknown amount as null, so that it is not shown as a price of zero.
 */
const labelled = (place: Place, amount: number | null): LabelledAmount | null =>
  amount === null ? null : { amount, currencyLabel: businessCurrencyOf(place).symbol };

/** Null for a variant that the shop does not have. */
export function productCard(place: Place, variantId: number): ProductCard | null {
  const found = find(place, variantId);
  if (!found) return null;
  const { product, variant } = found;
  const picture = pictureOf(product.picture, variant);
  // Only the first price of a variant is used. A variant without prices still gets a card, with
  // null amounts.
  const [price] = variant.prices;
  const full = price ? toBusinessAmount(place, price.price, price.currencyId) : null;
  const discountPercent = price?.discountPercent ?? 0;
  // A full price of 200 with a discount of 25 percent gives a price of 150 and an original price
  // of 200. Without a discount the original price is null, so the card has nothing to strike
  // through.
  return {
    productId: product.id,
    variantId,
    title: product.name,
    variantLabel:
      variant.attributes.map(({ key, value }) => `${key.displayName}: ${value}`).join("، ") || null,
    imageUrl: picture && `/v0/files/pictures/${picture}.svg`,
    price: labelled(place, full === null ? null : full * (1 - discountPercent / 100)),
    originalPrice: discountPercent > 0 ? labelled(place, full) : null,
    discountPercent,
    inStock: variant.infiniteInventory || variant.stock.some(({ quantity }) => quantity > 0),
    url: `${storeOf(place)}/product/${product.id}`,
  };
}

export function checkoutLink(place: Place, wanted: readonly CheckoutItem[]): CheckoutLink | null {
  const items = wanted.map((item) => ({ ...item, card: productCard(place, item.variantId) }));
  // One unknown variant rejects the whole link, so a customer does not get a cart that silently
  // lacks an item.
  if (items.length === 0 || items.some(({ card }) => !card)) return null;
  const prices = items.map(({ card, quantity }) => (card?.price ? card.price.amount * quantity : null));
  // Once one item has no price the sum stays null, rather than showing too low a subtotal. Two at
  // 100 and one at 50 give 250.
  const subtotal = prices.reduce((sum, price) => (sum === null || price === null ? null : sum + price), 0);
  // The address is random, so two calls with the same items give different links.
  return {
    url: `${storeOf(place)}/cart/${randomUUID()}`,
    expiresAt: new Date(Date.now() + LINK_DAYS * DAY).toISOString(),
    subtotal: labelled(place, subtotal),
    items: items.map(({ variantId, quantity, card }) => ({
      variantId,
      quantity,
      title: card?.title ?? "",
      variantLabel: card?.variantLabel,
    })),
  };
}
