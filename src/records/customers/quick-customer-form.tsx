/*
 * Shows a short form in a sheet that creates a customer and picks it straight away. The typed
 * texts live in local state and are checked on each render, but errors stay hidden until the first
 * attempt to save. A valid form is sent through the create mutation, and the new id then goes to
 * `onCreated`, unless the sheet was closed in the meantime.
 */
import ArrowRight from "lucide-react-native/icons/arrow-right";
import { type RefObject, useState } from "react";
import { typedMobile } from "@/domain/text/pasted";
import { NUMERIC_KEYBOARD_DONE_PROPS } from "@/ui/form/numeric-keyboard";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { SheetBody } from "@/ui/sheet/app-sheet";
import { SheetField } from "@/ui/sheet/sheet";
import { SheetFooterActions } from "@/ui/sheet/sheet-footer-actions";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { TextLink } from "@/ui/text-link";
import { FONT } from "@/ui/theme/fonts";
import { useCreateCustomer } from "./api";
import { newCustomerOf, type QuickCustomer, quickCustomerErrors } from "./quick-customer";

type QuickCustomerFormProps = {
  /**
   * Only the value at mount is used, since it seeds `useState`. A later change of this prop does
   * not reach the fields.
   */
  initial: QuickCustomer;
  /** Changes when the sheet closes, so that a customer whose creation finishes after that is not picked. */
  opening: RefObject<number>;
  onBack: () => void;
  onCreated: (customerId: number) => void;
};

/**
 * Keeps phone numbers and email addresses reading from left to right within the Persian form.
 */
const FROM_LEFT = { textAlign: "left", writingDirection: "ltr" } as const;

export function QuickCustomerForm({ initial, opening, onBack, onCreated }: QuickCustomerFormProps) {
  const [customer, setCustomer] = useState(initial);
  const [showsErrors, setShowsErrors] = useState(false);
  const create = useCreateCustomer();
  // Computed from the current texts on each render, so a message disappears as soon as its field
  // is corrected.
  const found = quickCustomerErrors(customer);
  const errors = showsErrors ? found : {};
  const fieldOf = (name: keyof QuickCustomer) => ({
    value: customer[name],
    invalid: Boolean(errors[name]),
    // The updater form builds on the latest state, so changes to two fields in one batch do not
    // overwrite each other. The mobile number is stored as `typedMobile` returns it, not as typed.
    onChangeText: (text: string) =>
      setCustomer((form) => ({ ...form, [name]: name === "mobile" ? typedMobile(text) : text })),
  });

  const { submit, isSubmitting } = useSubmitOnce(async () => {
    // Tests `found` and not `errors`, which is still empty before the first attempt and would let
    // an invalid form through.
    if (Object.keys(found).length > 0) {
      setShowsErrors(true);
      haptic.error();
      return;
    }
    haptic.impact();
    // Must be copied before the request, because the ref can change while it runs. If it was 4
    // here and is 5 afterwards, the customer has been created but is not picked.
    const ownOpening = opening.current;
    // If this rejects, neither callback runs, and the form stays open with its texts.
    const { payload } = await create.mutateAsync(newCustomerOf(customer));
    if (opening.current !== ownOpening) return;
    // Without a payload, the new customer's id is unknown. Go back to the list, where the user can pick the customer.
    if (payload) onCreated(payload.id);
    else onBack();
  });

  return (
    <SheetBody
      footer={
        <SheetFooterActions
          primaryLabel="ذخیره و انتخاب"
          isSaving={isSubmitting}
          // The mutation already shows its error in a toast.
          onPrimaryPress={() => void submit().catch(() => {})}
        />
      }
    >
      <TextLink
        icon={ArrowRight}
        tone="plain"
        label="بازگشت به فهرست"
        onPress={onBack}
        className="self-end px-0"
      />
      <SheetField label="نام" error={errors.firstName}>
        <SheetInput {...fieldOf("firstName")} />
      </SheetField>
      <SheetField label="نام خانوادگی">
        <SheetInput {...fieldOf("lastName")} />
      </SheetField>
      <SheetField label="شماره موبایل">
        <SheetInput
          {...fieldOf("mobile")}
          {...NUMERIC_KEYBOARD_DONE_PROPS}
          style={[FROM_LEFT, { fontFamily: FONT.num }]}
        />
      </SheetField>
      <SheetField label="ایمیل" error={errors.email}>
        <SheetInput
          {...fieldOf("email")}
          keyboardType="email-address"
          autoCapitalize="none"
          autoCorrect={false}
          style={FROM_LEFT}
        />
      </SheetField>
    </SheetBody>
  );
}
