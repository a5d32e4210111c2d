import { type RefObject, useRef, useState } from "react";
import { Keyboard, type TextInput } from "react-native";
import { mobileIn } from "@/domain/text/pasted";
import { NUMERIC_KEYBOARD_DONE_PROPS } from "@/ui/form/numeric-keyboard";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { SheetBody } from "@/ui/sheet/app-sheet";
import { SheetField } from "@/ui/sheet/sheet";
import { SheetFooterActions } from "@/ui/sheet/sheet-footer-actions";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { FONT } from "@/ui/theme/fonts";
import { useCreateSupplier } from "./api";
import {
  normalizeSupplierFormValues,
  type SupplierFormErrors,
  validateSupplierFormValues,
} from "./form-values";

type QuickSupplierFormProps = {
  initialName: string;
  /** Changes when the sheet closes, so that a supplier whose creation finishes after that is not chosen. */
  opening: RefObject<number>;
  onCreated: (partyId: string) => void;
};

/** Creates a supplier from a name and a mobile number; the other details can be added later. */
export function QuickSupplierForm({ initialName, opening, onCreated }: QuickSupplierFormProps) {
  const [name, setName] = useState(initialName);
  const [mobile, setMobile] = useState("");
  const [errors, setErrors] = useState<SupplierFormErrors>({});
  const mobileInput = useRef<TextInput>(null);
  const create = useCreateSupplier();

  const { submit, isSubmitting } = useSubmitOnce(async () => {
    const values = normalizeSupplierFormValues({ name, mobile, email: "", address: "" });
    const found = validateSupplierFormValues(values);
    setErrors(found);
    if (found.name || found.mobile) return haptic.error();
    const ownOpening = opening.current;
    try {
      const { payload } = await create.mutateAsync({ name: values.name, mobile: values.mobile });
      haptic.success();
      if (opening.current !== ownOpening) return;
      Keyboard.dismiss();
      onCreated(payload.partyId);
    } catch {
      // The mutation already shows its error in a toast.
      haptic.error();
    }
  });

  return (
    <SheetBody
      footer={
        <SheetFooterActions
          primaryLabel="ایجاد و انتخاب تامین‌کننده"
          primaryDisabled={!name.trim() || !mobile.trim()}
          isSaving={isSubmitting}
          onPrimaryPress={submit}
        />
      }
    >
      <SheetField label="نام تامین‌کننده" error={errors.name}>
        <SheetInput
          value={name}
          onChangeText={(text) => {
            setName(text);
            setErrors(({ name: _, ...others }) => others);
          }}
          invalid={Boolean(errors.name)}
          placeholder="نام تامین‌کننده"
          autoFocus={!initialName}
          returnKeyType="next"
          submitBehavior="submit"
          onSubmitEditing={() => mobileInput.current?.focus()}
        />
      </SheetField>
      <SheetField label="شماره موبایل" error={errors.mobile}>
        <SheetInput
          {...NUMERIC_KEYBOARD_DONE_PROPS}
          ref={mobileInput}
          autoFocus={Boolean(initialName)}
          value={mobile}
          onChangeText={(text) => {
            setMobile(mobileIn(text));
            setErrors(({ mobile: _, ...others }) => others);
          }}
          invalid={Boolean(errors.mobile)}
          placeholder="شماره موبایل"
          keyboardType="phone-pad"
          autoComplete="tel"
          textContentType="telephoneNumber"
          onSubmitEditing={submit}
          style={{ fontFamily: FONT.num, textAlign: "left", writingDirection: "ltr" }}
        />
      </SheetField>
      <Text className="text-[12px] text-muted-foreground">
        جزئیات بیشتر را بعداً از بخش تامین‌کنندگان تکمیل کنید.
      </Text>
    </SheetBody>
  );
}
