import { useState } from "react";
import type { OrderShipmentRecord } from "@/domain/orders/records";
import { plainCode } from "@/domain/text/pasted";
import { RecordChoiceChips } from "@/ui/form/record-choice-chips";
import { haptic } from "@/ui/haptic";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { SheetField } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { useOnOpen } from "@/ui/sheet/use-on-open";
import { Text } from "@/ui/text";
import { FONT } from "@/ui/theme/fonts";

type ShipmentForm = {
  shipmentId: number | null;
  trackingProvider: string;
  trackingCode: string;
  trackingUrl: string;
};

/** A text is undefined if it was empty and still is, and "" if the user has cleared it. */
export type ShipmentResult = Pick<ShipmentForm, "shipmentId"> & Partial<ShipmentForm>;

type Shipment = Pick<OrderShipmentRecord, "id" | "trackingProvider" | "trackingCode" | "trackingUrl">;

type ShipmentSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  /** "ship" marks a parcel as shipped, "edit" corrects its tracking details. */
  mode: "ship" | "edit";
  shipments: readonly Shipment[];
  initialShipmentId: number | null;
  isSaving: boolean;
  onSubmit: (result: ShipmentResult) => void;
};

const formOf = (shipment: Shipment | undefined): ShipmentForm => ({
  shipmentId: shipment?.id ?? null,
  trackingProvider: shipment?.trackingProvider ?? "",
  trackingCode: shipment?.trackingCode ?? "",
  trackingUrl: shipment?.trackingUrl ?? "",
});

/** The code as the carrier's site accepts it when pasted there: in Latin digits, without "کد رهگیری:" in front. */
const codeIn = (text: string) => plainCode(text).replace(/^[^0-9a-z]*:\s*/i, "");

/**
 * Returns the URL in a pasted message, else the whole text. Adds a missing "https://", without which phones do not open
 * a link such as "tracking.post.ir/1980".
 */
function linkIn(text: string): string {
  const url = /(?<![=/])https?:\/\/\S+/i.exec(text)?.[0] ?? text.trim();
  return /^[^\s:/]+\.\S+$/.test(url) ? `https://${url}` : url;
}

/** Asks for a parcel's carrier, tracking code and tracking link. */
export function ShipmentSheet(props: ShipmentSheetProps) {
  const { isOpen, onOpenChange, mode, shipments, initialShipmentId, isSaving, onSubmit } = props;
  const [form, setForm] = useState(() => formOf(undefined));
  // Input that was typed but not sent is kept when the sheet is closed and opened again for the same parcel.
  const [isEdited, setIsEdited] = useState(false);
  const [showsErrors, setShowsErrors] = useState(false);
  const shipmentOf = (id: number | null) => shipments.find((one) => one.id === id) ?? shipments[0];

  useOnOpen(isOpen, () => {
    setShowsErrors(false);
    const wanted = shipmentOf(initialShipmentId);
    // Keep typed input only for the same parcel, or one parcel's tracking code could be saved on another.
    if (isEdited && form.shipmentId === (wanted?.id ?? null)) return;
    setForm(formOf(wanted));
    setIsEdited(false);
  });

  const isShipping = mode === "ship";
  const chosen = shipmentOf(form.shipmentId);
  // Only the carrier is required: couriers and the shop's own van have no tracking code.
  const isMissing = isShipping && form.trackingProvider.trim() === "";
  const edit = (change: Partial<ShipmentForm>) => {
    setForm({ ...form, ...change });
    setIsEdited(true);
  };
  const submit = () => {
    if (isSaving) return;
    if (isMissing) {
      setShowsErrors(true);
      haptic.error();
      return;
    }
    haptic.impact();
    const filled = (field: "trackingProvider" | "trackingCode" | "trackingUrl", text: string) =>
      text || (chosen?.[field] ? "" : undefined);
    onSubmit({
      shipmentId: chosen?.id ?? null,
      trackingProvider: filled("trackingProvider", form.trackingProvider.trim()),
      trackingCode: filled("trackingCode", codeIn(form.trackingCode)),
      trackingUrl: filled("trackingUrl", linkIn(form.trackingUrl)),
    });
    setIsEdited(false);
  };

  const providerError = showsErrors && isMissing ? "روش ارسال الزامی است" : undefined;
  return (
    <AppSheet
      isOpen={isOpen}
      onClose={() => onOpenChange(false)}
      title={isShipping ? "ثبت ارسال" : "ویرایش رهگیری"}
      primaryLabel={isSaving ? "..." : isShipping ? "ثبت ارسال" : "ذخیره رهگیری"}
      primaryDisabled={isSaving}
      onPrimaryPress={submit}
    >
      {shipments.length > 1 ? (
        <SheetField label="مرسوله">
          <RecordChoiceChips
            accessibilityLabel="مرسوله"
            options={shipments.map(({ id }) => ({ value: id, label: `مرسوله #${id}` }))}
            value={chosen?.id}
            onChange={(id) => edit(formOf(shipmentOf(id)))}
          />
        </SheetField>
      ) : null}
      <SheetField label={`روش ارسال${isShipping ? " *" : ""}`} error={providerError}>
        <SheetInput
          value={form.trackingProvider}
          onChangeText={(trackingProvider) => edit({ trackingProvider })}
          placeholder="پست، تیپاکس..."
          accessibilityLabel="روش ارسال"
          invalid={providerError !== undefined}
        />
      </SheetField>
      <SheetField label="کد رهگیری (اختیاری)">
        <SheetInput
          value={form.trackingCode}
          onChangeText={(trackingCode) => edit({ trackingCode })}
          placeholder="RB123456789IR"
          accessibilityLabel="کد رهگیری"
          autoCapitalize="characters"
          autoCorrect={false}
          style={FROM_LEFT}
        />
      </SheetField>
      <SheetField label="لینک رهگیری (اختیاری)">
        <SheetInput
          value={form.trackingUrl}
          onChangeText={(trackingUrl) => edit({ trackingUrl })}
          placeholder="https://..."
          accessibilityLabel="لینک رهگیری"
          keyboardType="url"
          autoCapitalize="none"
          autoCorrect={false}
          style={FROM_LEFT}
        />
      </SheetField>
      {isShipping ? (
        <Text className="text-[12px] text-muted-foreground">تاریخ ارسال به‌صورت خودکار امروز ثبت می‌شود.</Text>
      ) : null}
    </AppSheet>
  );
}

const FROM_LEFT = { textAlign: "left", writingDirection: "ltr", fontFamily: FONT.regular } as const;
