import { Skeleton } from "heroui-native/skeleton";
import { useEffect, useState } from "react";
import { View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { useGuideOwner } from "@/core/store-guide";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { useTheme } from "@/ui/theme/use-theme";
import { LoadFailure } from "../kit/sheet-states";
import { CardToCardForm } from "./card-to-card-form";
import { useCardToCard } from "./use-card-to-card";

type CardToCardSheetProps = {
  isOpen: boolean;
  onClose: () => void;
  /** Reports unsaved edits to a screen that would discard them when the user leaves it. */
  onEdited?: (sheet: string, isEdited: boolean) => void;
};

/** Lets the user set up bank transfers from customers. Fetches nothing before the sheet is first opened. */
export function CardToCardSheet(props: CardToCardSheetProps) {
  const { businessId, adminId } = useGuideOwner();
  const [wasOpened, setWasOpened] = useState(false);
  if (props.isOpen && !wasOpened) setWasOpened(true);
  // The `key` discards unsaved edits: a card number typed for one shop must never be saved for another.
  return wasOpened ? <CardToCardEditor key={`${businessId}:${adminId}`} {...props} /> : null;
}

function CardToCardEditor({ isOpen, onClose, onEdited }: CardToCardSheetProps) {
  const cardToCard = useCardToCard(isOpen, onClose);
  const { method, current, loadError, isLoading, refresh, isSubmitting, canSave, save, isEdited } =
    cardToCard;
  useEffect(() => onEdited?.("card", isEdited), [onEdited, isEdited]);
  return (
    <AppSheet
      isOpen={isOpen}
      onClose={onClose}
      title="کارت‌به‌کارت"
      primaryLabel={isSubmitting ? "در حال ذخیره" : "ذخیره"}
      primaryAccessibilityLabel="ذخیره تنظیمات کارت‌به‌کارت"
      primaryDisabled={!canSave}
      onPrimaryPress={save}
    >
      {isLoading ? (
        <SeedingSkeleton />
      ) : !method ? (
        <LoadFailure message="روش پرداخت کارت‌به‌کارت برای این فروشگاه ساخته نشده است" onRetry={refresh} />
      ) : !current ? (
        <LoadFailure
          message={getUserFacingErrorMessage(loadError, "دریافت اطلاعات کارت‌به‌کارت انجام نشد")}
          onRetry={refresh}
        />
      ) : (
        <CardToCardForm cardToCard={cardToCard} draft={current} />
      )}
    </AppSheet>
  );
}

const BLOCKS = ["h-4 w-1/3", "h-12 w-full", "h-4 w-2/3", "h-40 w-full", "h-28 w-full"];

function SeedingSkeleton() {
  const fill = { backgroundColor: useTheme().colors.surface3 };
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel="در حال دریافت تنظیمات کارت‌به‌کارت"
      aria-busy
      className="items-end gap-4"
    >
      {BLOCKS.map((size) => (
        <Skeleton key={size} style={fill} className={`rounded-xl ${size}`} />
      ))}
    </View>
  );
}
