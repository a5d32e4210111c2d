import { BottomSheetFlatList, type BottomSheetFlatListMethods } from "@gorhom/bottom-sheet";
import { useRef, useState } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { getUserFacingErrorMessage } from "@/core/errors";
import type { CheckoutItem } from "@/domain/inbox/records";
import { faNumber } from "@/domain/text/fa-number";
import { useSearchProductVariants, type VariantSearchHit } from "@/features/inventory/variant-search";
import { OthersBySearch } from "@/records/products/others-by-search";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { useOnOpen } from "@/ui/sheet/use-on-open";
import { useStillOpen } from "@/ui/sheet/use-still-open";
import { Text } from "@/ui/text";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { showUnsent } from "../send-reply";
import { InboxSheet } from "../sheets/inbox-sheet";
import { ListNote, SearchField } from "../sheets/search-field";
import { CartSection } from "./cart-section";
import { addToCart, type CartLine, MAX_PRODUCT_CARDS, toggleCard } from "./choice";
import { VariantRow } from "./variant-row";

const SEARCH_DELAY_MS = 250;
const LIMIT = 30;

type ProductSheetProps = {
  customer: string;
  mode: "cards" | "cart";
  isOpen: boolean;
  onClose: () => void;
  onSendCards: (variantIds: number[]) => Promise<unknown>;
  onSendCart: (items: CheckoutItem[], note: string) => Promise<unknown>;
};

/** Lets the user choose products and send them to the customer: a card for each, or a link to a filled cart. */
export function ProductSheet(props: ProductSheetProps) {
  const { customer, mode, isOpen, onClose, onSendCards, onSendCart } = props;
  const [query, setQuery] = useState("");
  const [chosen, setChosen] = useState<VariantSearchHit[]>([]);
  const [lines, setLines] = useState<CartLine[]>([]);
  const [note, setNote] = useState("");
  const sending = useSending(isOpen, onClose, customer);
  useOnOpen(isOpen, () => {
    setQuery("");
    setChosen([]);
    setLines([]);
    setNote("");
    sending.clearError();
  });
  const search = useSearchProductVariants({
    query: useDebouncedValue(query, SEARCH_DELAY_MS),
    limit: LIMIT,
    enabled: isOpen,
    listNewestWhenEmpty: true,
  });
  const { bottom } = useSafeAreaInsets();
  const list = useRef<BottomSheetFlatListMethods>(null);
  const searchFor = (text: string) => {
    setQuery(text);
    // Show the new results from the top.
    list.current?.scrollToOffset({ offset: 0, animated: false });
  };

  const isCards = mode === "cards";
  const taken = isCards ? chosen : lines.map(({ variant }) => variant);
  const tap = (variant: VariantSearchHit) => {
    haptic.selection();
    if (isCards) setChosen((now) => toggleCard(now, variant));
    else setLines((now) => addToCart(now, variant));
  };
  const submit = () => {
    if (taken.length === 0) return;
    void sending.run(() =>
      isCards
        ? onSendCards(chosen.map(({ id }) => id))
        : onSendCart(
            lines.map(({ variant, quantity }) => ({ variantId: variant.id, quantity })),
            note,
          ),
    );
  };
  const isSearching = query.trim() !== "";
  const cart = <CartSection lines={lines} onChange={setLines} note={note} onNoteChange={setNote} />;
  const sendLabel = taken.length > 0 ? `ارسال (${faNumber(taken.length)})` : "ارسال";
  return (
    <InboxSheet
      isOpen={isOpen}
      onClose={onClose}
      title={isCards ? "کارت محصول" : "لینک خرید"}
      primaryLabel={sending.isRunning ? "در حال ارسال" : sendLabel}
      primaryDisabled={taken.length === 0 || sending.isRunning}
      onPrimaryPress={submit}
      // A stray tap or drag must not close the sheet and discard the chosen products.
      dismissible={taken.length === 0}
      scrolls={false}
    >
      <SearchField
        value={query}
        onChange={searchFor}
        placeholder="جستجوی نام، کد یا بارکد محصول"
        accessibilityLabel="جستجوی محصول"
        isBusy={search.isFetching}
      />
      {sending.error ? (
        <Text accessibilityRole="alert" className="px-5 pb-2 text-[13px] text-danger-text">
          {sending.error}
        </Text>
      ) : null}
      <BottomSheetFlatList
        ref={list}
        data={search.data ?? []}
        keyExtractor={({ id }: VariantSearchHit) => String(id)}
        renderItem={({ item }: { item: VariantSearchHit }) => (
          <VariantRow
            variant={item}
            mode={mode}
            isChosen={taken.some(({ id }) => id === item.id)}
            onPress={() => tap(item)}
          />
        )}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ paddingHorizontal: 20, gap: 10, paddingBottom: bottom + 16 }}
        ListHeaderComponent={
          isCards ? (
            <CardsHint />
          ) : isSearching ? null : (
            <>
              {cart}
              <Text accessibilityRole="header" className="pt-4 font-bold text-[15px]">
                افزودن محصول
              </Text>
            </>
          )
        }
        ListEmptyComponent={
          <ListNote
            isPending={search.isPending}
            text={search.isError ? "جستجو انجام نشد" : "محصولی پیدا نشد."}
          />
        }
        ListFooterComponent={
          <>
            {search.data?.length === LIMIT ? <OthersBySearch /> : null}
            {/* During a search, the cart is below the results, so that it does not push them out of view. */}
            {isSearching && lines.length > 0 ? <View className="pt-4">{cart}</View> : null}
          </>
        }
      />
    </InboxSheet>
  );
}

const CardsHint = () => (
  <Text className="font-num text-[13px] text-muted-foreground">
    {`تا ${faNumber(MAX_PRODUCT_CARDS)} محصول؛ برای هرکدام یک کارت با عکس، قیمت و لینک فروشگاه فرستاده می‌شود.`}
  </Text>
);

/**
 * `run` ignores taps while it is sending, and closes the sheet after a success. After a failure, the sheet stays open
 * and keeps the chosen products; if the user has closed it meanwhile, a toast shows the error.
 */
function useSending(isOpen: boolean, onSent: () => void, customer: string) {
  const [error, setError] = useState<string | null>(null);
  const isStillOpen = useStillOpen(isOpen);
  const { submit, isSubmitting } = useSubmitOnce(async (send: () => Promise<unknown>) => {
    setError(null);
    try {
      await send();
      if (isStillOpen()) onSent();
    } catch (cause) {
      const reason = getUserFacingErrorMessage(cause, "ارسال نشد");
      if (isStillOpen()) setError(reason);
      else showUnsent(reason, customer);
    }
  });
  return { isRunning: isSubmitting, error, run: submit, clearError: () => setError(null) };
}
