/*
 * Loads the shipping origin when its sheet opens, lets the user change it and submits only the
 * fields that were touched. The form is derived at each render by laying `edit` over the server's
 * values, so there is no second copy to keep in step. `OriginFields` reports changes as partial
 * objects, which are merged into `edit`, and a successful save empties it. Province and city are
 * chosen in a second sheet, and a new province clears the city.
 */
import { useState } from "react";
import { faNumber } from "@/domain/text/fa-number";
import { NUMERIC_KEYBOARD_DONE_PROPS } from "@/ui/form/numeric-keyboard";
import { haptic } from "@/ui/haptic";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { SheetField } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { useSheetSubmit } from "@/ui/sheet/use-sheet-submit";
import { Text } from "@/ui/text";
import { Toast } from "@/ui/toast";
import { NUMBER_INPUT } from "../kit/number-input";
import { LoadFailure, SheetLoading } from "../kit/sheet-states";
import {
  normalizePostalCode,
  POSTAL_CODE_LENGTH,
  type ShippingOriginInput,
  toInput,
  useShippingOrigin,
  useShippingZones,
  useUpdateShippingOrigin,
} from "./api";
import { LocationPickerRow } from "./location-picker-row";
import { LocationPickerSheet } from "./location-picker-sheet";

type ShippingOriginSheetProps = { isOpen: boolean; onClose: () => void };

/** Lets the user edit the address from which the shop ships. The server creates the shipping zones from it. */
export function ShippingOriginSheet({ isOpen, onClose }: ShippingOriginSheetProps) {
  // The sheet stays mounted while closed, so `enabled` keeps it from fetching until it is opened.
  const query = useShippingOrigin({ enabled: isOpen });
  const { mutateAsync } = useUpdateShippingOrigin();
  // The user's unsaved changes, which take precedence over the server's values.
  const [edit, setEdit] = useState<Partial<ShippingOriginInput>>({});
  // Undefined until an origin has loaded, and `input` with it. The body uses this to choose
  // between the form and the loading or failure state.
  const saved = query.data && toInput(query.data);
  // With the city "Yazd" saved and `{ address: "No. 5" }` in `edit`, the form shows Yazd and the
  // new address. If a refetch brings another city, the form follows it, since the city was not
  // touched.
  const input = saved && { ...saved, ...edit };

  const { submit, isSaving } = useSheetSubmit({
    isOpen,
    onOpenChange: onClose,
    // If the mutation fails, it shows the error in a toast itself, and the sheet keeps what was typed.
    send: mutateAsync,
    onDone: ({ zoneCount }, sheet) => {
      haptic.success();
      Toast.show({ type: "success", text1: "مبدا ارسال ثبت شد", text2: zoneText(zoneCount) });
      // Without this, the old edits would go on covering the server's values the next time the
      // sheet opens, because its state outlives the closing.
      setEdit({});
      sheet.close();
    },
  });

  const postalCode = input?.postalCode ?? "";
  // The postal code is optional, but a partial one blocks the save: "" and "1234567890" pass,
  // "12345" does not. It cannot be too long, since it is normalized both on loading and on typing.
  const isPostalCodeShort = postalCode !== "" && postalCode.length < POSTAL_CODE_LENGTH;
  // Province and city are required, while the address may stay empty.
  const isComplete = Boolean(input?.province && input.city) && !isPostalCodeShort;
  // The failure state appears only if there is nothing to show. When a refetch fails but an origin
  // is cached, the form stays, along with what was typed. The button sends `edit` and not `input`,
  // so untouched fields can take their latest values from the server.
  return (
    <AppSheet
      isOpen={isOpen}
      onClose={onClose}
      title="مبدا ارسال"
      primaryLabel={isSaving ? "در حال ثبت" : "ثبت"}
      primaryAccessibilityLabel="ثبت مبدا ارسال"
      primaryDisabled={!isComplete || isSaving || !isChanged(saved, input)}
      onPrimaryPress={() => submit(edit)}
    >
      {query.isError && !input ? (
        <LoadFailure
          message="دریافت مبدا ارسال انجام نشد"
          isRetrying={query.isFetching}
          onRetry={() => void query.refetch()}
        />
      ) : input ? (
        <OriginFields
          input={input}
          isPostalCodeShort={isPostalCodeShort}
          disabled={isSaving}
          onChange={(change) => setEdit((typed) => ({ ...typed, ...change }))}
        />
      ) : (
        <SheetLoading label="در حال دریافت مبدا ارسال" />
      )}
    </AppSheet>
  );
}

/**
 * Compares the values and does not ask whether `edit` is empty, because a change that the user has
 * undone still leaves its field there. Trimming means that an added space alone does not enable
 * the button. Until the origin has loaded, the answer is false.
 */
const isChanged = (saved?: ShippingOriginInput, input?: ShippingOriginInput) =>
  saved !== undefined &&
  input !== undefined &&
  (Object.keys(saved) as (keyof ShippingOriginInput)[]).some(
    (field) => saved[field].trim() !== input[field].trim(),
  );

function zoneText(count: number | null): string {
  // Tested apart from 0, because an unknown count must not be reported as a shop without zones.
  if (count === null) return "وضعیت محدوده‌های ارسال خوانده نشد؛ در راهنمای فروشگاه بررسی کنید.";
  if (count === 0) return "محدوده ارسالی ساخته نشد؛ از راهنمای فروشگاه ادامه دهید.";
  return `${faNumber(count)} محدوده ارسال آماده است.`;
}

type OriginFieldsProps = {
  input: ShippingOriginInput;
  isPostalCodeShort: boolean;
  disabled: boolean;
  /**
   * Takes only the fields that change. Passing the whole input would mark each field as edited and
   * overwrite a colleague's changes on saving.
   */
  onChange: (change: Partial<ShippingOriginInput>) => void;
};

function OriginFields({ input, isPostalCodeShort, disabled, onChange }: OriginFieldsProps) {
  const [picking, setPicking] = useState<"province" | "city" | null>(null);
  // Unlike `picking`, `mode` keeps its value while the sheet slides away, so that its list does not change.
  const [mode, setMode] = useState<"province" | "city">("province");
  // Runs for as long as the form is shown. Besides giving the count for the line below the fields,
  // the hook refreshes a cached store guide that still reports no zones.
  const { data: zoneCount } = useShippingZones({ enabled: true });
  // Sets both values in one handler, so the picker opens with the right title and list from the
  // start.
  const pick = (next: "province" | "city") => {
    setMode(next);
    setPicking(next);
  };
  // The city needs a province first, because cities are listed by province. From Fars and Shiraz,
  // picking Yazd gives Yazd with no city, and the save stays blocked until a city is picked.
  // Picking Fars again changes nothing and keeps Shiraz. The number style is applied only to an
  // entered postal code, so the placeholder keeps the normal text style.
  return (
    <>
      <Text className="text-[13px] text-muted-foreground">
        سفارش‌ها از این نشانی فرستاده می‌شوند و هزینهٔ ارسال از همین‌جا حساب می‌شود.
      </Text>
      <LocationPickerRow
        label="استان"
        value={input.province}
        placeholder="انتخاب استان"
        disabled={disabled}
        onPress={() => pick("province")}
      />
      <LocationPickerRow
        label="شهر"
        value={input.city}
        placeholder={input.province ? "انتخاب شهر" : "اول استان را انتخاب کنید"}
        disabled={disabled || !input.province}
        onPress={() => pick("city")}
      />
      <SheetField label="نشانی">
        <SheetInput
          multiline
          placeholder="خیابان، کوچه، پلاک"
          value={input.address}
          readOnly={disabled}
          onChangeText={(address) => onChange({ address })}
          style={ADDRESS}
        />
      </SheetField>
      <SheetField label="کد پستی" error={isPostalCodeShort ? "کد پستی باید ۱۰ رقم باشد" : undefined}>
        <SheetInput
          {...NUMERIC_KEYBOARD_DONE_PROPS}
          placeholder="۱۰ رقم، بدون خط تیره"
          value={input.postalCode}
          invalid={isPostalCodeShort}
          readOnly={disabled}
          onChangeText={(text) => onChange({ postalCode: normalizePostalCode(text) })}
          style={input.postalCode ? NUMBER_INPUT : undefined}
        />
      </SheetField>
      {zoneCount ? (
        <Text className="font-num text-[12px] text-muted-foreground">
          {`${faNumber(zoneCount)} محدوده ارسال آماده است.`}
        </Text>
      ) : null}
      <LocationPickerSheet
        isOpen={picking !== null}
        onOpenChange={() => setPicking(null)}
        mode={mode}
        province={input.province}
        value={mode === "province" ? input.province : input.city}
        onSelect={(name) => {
          // Always save the province with the city, because a colleague may have saved another province meanwhile.
          if (mode === "city") onChange({ province: input.province, city: name });
          else if (name !== input.province) onChange({ province: name, city: "" });
        }}
      />
    </>
  );
}

/**
 * Android centres the text of a multiline input vertically unless it is told to start at the top.
 */
const ADDRESS = { minHeight: 76, textAlignVertical: "top" } as const;
