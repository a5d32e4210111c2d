/*
 * Draws the three screens of the import sheet, each as a `SheetBody` with its actions in the
 * footer. The components keep no state: text, results, selection and loading flags come in as
 * props, and each tap or keystroke goes back out through a callback. Moving between the steps and
 * sending requests is therefore up to the parent.
 */
import ArrowLeft from "lucide-react-native/icons/arrow-left";
import Check from "lucide-react-native/icons/check";
import CheckCheck from "lucide-react-native/icons/check-check";
import Search from "lucide-react-native/icons/search";
import SearchX from "lucide-react-native/icons/search-x";
import { Pressable, View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { CachedProductImage } from "@/records/products/cached-product-image";
import { AlertLine } from "@/ui/alert-line";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/icon";
import { EmptyState } from "@/ui/list/empty-state";
import { SheetBody } from "@/ui/sheet/app-sheet";
import { SheetFooterActions } from "@/ui/sheet/sheet-footer-actions";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { MARKETPLACE_LABELS as CRAWLER_PROVIDER_LABELS } from "../source-blocks";
import type { CrawlerProduct, CrawlerSearchResult } from "./api";

const Hint = ({ text }: { text: string }) => (
  <Text className="text-[13px] text-muted-foreground">{text}</Text>
);

type SearchStepProps = {
  text: string;
  onChangeText: (text: string) => void;
  isLoading: boolean;
  onSearch: () => void;
};

/**
 * The button is disabled for blank text, but the keyboard's search key calls `onSearch`
 * regardless. The caller has to handle blank text and a repeated call while loading.
 */
export function SearchStep({ text, onChangeText, isLoading, onSearch }: SearchStepProps) {
  return (
    <SheetBody
      footer={
        <SheetFooterActions
          primaryLabel="جستجو"
          primaryIcon={Search}
          isSaving={isLoading}
          primaryDisabled={!text.trim()}
          onPrimaryPress={onSearch}
        />
      }
    >
      <Hint text="نام محصول یا لینک آن را وارد کنید تا از دیجی‌کالا، ترب یا باسلام پیدا شود" />
      <SheetInput
        value={text}
        onChangeText={onChangeText}
        placeholder="نام محصول یا لینک"
        accessibilityLabel="نام محصول یا لینک"
        returnKeyType="search"
        submitBehavior="submit"
        onSubmitEditing={onSearch}
      />
    </SheetBody>
  );
}

type PickStepProps = {
  /**
   * The caller supplies `key`, which must be unique in the list: it identifies the row for React
   * and is also what `onSelect` reports and `selectedKey` is compared with.
   */
  results: readonly (CrawlerSearchResult & { key: string })[];
  /**
   * Undefined means that nothing is selected, and disables the main button.
   */
  selectedKey: string | undefined;
  onSelect: (key: string) => void;
  isLoading: boolean;
  onContinue: () => void;
  onBack: () => void;
};

/**
 * An empty result list is a normal case: it shows a notice in place of rows, and the back button
 * leads to another search.
 */
export function PickStep({ results, selectedKey, onSelect, isLoading, onContinue, onBack }: PickStepProps) {
  return (
    <SheetBody
      footer={
        <SheetFooterActions
          primaryLabel="دریافت اطلاعات"
          primaryIcon={ArrowLeft}
          isSaving={isLoading}
          primaryDisabled={selectedKey === undefined}
          onPrimaryPress={onContinue}
          secondaryLabel="بازگشت"
          onSecondaryPress={onBack}
        />
      }
    >
      <Hint text="نزدیک‌ترین نتیجه را انتخاب کنید" />
      {results.length === 0 ? <EmptyState icon={SearchX} title="نتیجه‌ای یافت نشد" /> : null}
      <View accessibilityRole="radiogroup" className="gap-2.5">
        {results.map(({ key, ...result }) => (
          <ResultRow
            key={key}
            result={result}
            isSelected={key === selectedKey}
            onPress={() => onSelect(key)}
          />
        ))}
      </View>
    </SheetBody>
  );
}

type ResultRowProps = { result: CrawlerSearchResult; isSelected: boolean; onPress: () => void };

/**
 * Acts as one radio button of the group in `PickStep`. The selection is conveyed by the border,
 * the check icon and `aria-checked`, so all three have to follow `isSelected`.
 */
function ResultRow({ result, isSelected, onPress }: ResultRowProps) {
  const { title, provider, priceText, imageUrl } = result;
  // A provider without a label is shown by its raw value, so a marketplace unknown to the app
  // still gets a readable row.
  const marketplace = CRAWLER_PROVIDER_LABELS[provider] ?? provider;
  return (
    <Pressable
      accessibilityRole="radio"
      aria-checked={isSelected}
      accessibilityLabel={title}
      onPress={onPress}
      className={cn(
        "flex-row-reverse items-center gap-3 rounded-2xl border bg-surface p-3 active:opacity-80",
        isSelected ? "border-accent" : "border-border",
      )}
    >
      <View className="size-14 overflow-hidden rounded-xl bg-surface-secondary">
        <CachedProductImage uri={imageUrl} contentFit="contain" />
      </View>
      <View className="min-w-0 flex-1">
        <Text numberOfLines={2} className="font-medium">
          {title}
        </Text>
        <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
          {priceText ? `${marketplace} · ${priceText}` : marketplace}
        </Text>
      </View>
      {isSelected ? <Icon as={Check} color="accent" /> : null}
    </Pressable>
  );
}

type PreviewStepProps = { product: CrawlerProduct; onApply: () => void; onBack: () => void };

/**
 * Summarises the product without changing it. Attributes and pictures appear as counts only, and
 * `onApply` takes no argument because the parent already holds the product.
 */
export function PreviewStep({ product, onApply, onBack }: PreviewStepProps) {
  const { name, description, price, categoryHints, attributes, imageUrls, warnings } = product;
  const attributeCount = Object.keys(attributes).length;
  // Each entry is a text, or false when there is nothing to tell, and the filter removes the false
  // ones. The price is tested by type, so a price of 0 gets a line while null gets none. Of five
  // category hints, the first three are listed. The texts also serve as React keys below, which
  // works because each has its own wording.
  const facts = [
    typeof price === "number" && `قیمت: ${faNumber(price)}`,
    categoryHints.length > 0 && `دسته‌بندی پیشنهادی: ${categoryHints.slice(0, 3).join("، ")}`,
    attributeCount > 0 && `ویژگی‌ها: ${faNumber(attributeCount)}`,
    imageUrls.length > 0 && `${faNumber(imageUrls.length)} تصویر از منبع دریافت و اضافه می‌شود`,
  ].filter((fact) => fact !== false);
  return (
    <SheetBody
      footer={
        <SheetFooterActions
          primaryLabel="اعمال روی فرم"
          primaryIcon={CheckCheck}
          onPrimaryPress={onApply}
          secondaryLabel="بازگشت"
          onSecondaryPress={onBack}
        />
      }
    >
      <View className="gap-1.5 rounded-2xl border border-border bg-surface p-4">
        <Text className="font-bold text-[15px]">{name}</Text>
        {description ? (
          <Text numberOfLines={3} className="text-[13px] text-muted-foreground">
            {description}
          </Text>
        ) : null}
        {facts.map((fact) => (
          <Text key={fact} className="text-[13px]">
            {fact}
          </Text>
        ))}
        {warnings.length > 0 ? <AlertLine text={warnings.join("، ")} /> : null}
      </View>
    </SheetBody>
  );
}
