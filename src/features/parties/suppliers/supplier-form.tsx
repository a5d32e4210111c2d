/*
 * Edits a new or existing supplier, checks the values and hands them to the caller's save
 * function. Typed values stay as entered in state, while a normalized copy is derived on each
 * render for validation and saving. Saving shares one action runner with the notice above the
 * fields and the removal part below them, so `running` and `failure` cover them all. The exit
 * logic uses that state together with the comparison against the initial values to know whether
 * leaving would lose something.
 */
import BriefcaseBusiness from "lucide-react-native/icons/briefcase-business";
import { useRef, useState } from "react";
import { type TextInput, View } from "react-native";
import { mobileIn } from "@/domain/text/pasted";
import {
  getSupplierFormValues,
  normalizeSupplierFormValues,
  type SupplierFormValues,
  validateSupplierFormValues,
} from "@/records/suppliers/form-values";
import type { Supplier } from "@/records/suppliers/supplier";
import { AlertLine } from "@/ui/alert-line";
import { FormCard } from "@/ui/form/form-card";
import { FormField } from "@/ui/form/form-field";
import { FormPage } from "@/ui/form/form-page";
import { NUMERIC_KEYBOARD_DONE_PROPS } from "@/ui/form/numeric-keyboard";
import { useFormExit } from "@/ui/form/use-form-exit";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { LockedNote } from "@/ui/locked-note";
import { SupplierNotice, SupplierRemoval } from "./supplier-standing";
import { SUPPLIERS_ROUTE, useSupplierActions } from "./use-supplier-actions";

type SupplierFormProps = {
  /** The supplier to edit; undefined for a new one. */
  initialData?: Supplier;
  /** `archived` and `inactive` follow the latest data, while the fields keep the data they were filled with. */
  archived?: boolean;
  /**
   * Passed on to the notice and the removal part; unlike `archived`, it does not lock the fields.
   */
  inactive?: boolean;
  /**
   * False when the user lacks the edit right. The form then shows the data with a note and
   * read-only fields.
   */
  editable?: boolean;
  onSave: (values: SupplierFormValues) => Promise<unknown>;
  /** Each of these three is undefined for a new supplier, or if the user may not perform that action. */
  onDelete?: () => Promise<unknown>;
  onRestore?: () => Promise<unknown>;
  /**
   * Takes the state to reach, so one function serves both activating and deactivating.
   */
  onSetActive?: (active: boolean) => Promise<unknown>;
};

export function SupplierForm(props: SupplierFormProps) {
  const { initialData, archived = false, inactive = false, editable = true } = props;
  const { onSave, onDelete, onRestore, onSetActive } = props;
  // Recomputed on each render, whereas `useState` below takes only the first result. `initialData`
  // should therefore stay the same record while the form is mounted; a changed one would alter the
  // unsaved check without refilling the fields.
  const initial = getSupplierFormValues(initialData);
  // The key order also decides which invalid field counts as the first one.
  const fields = Object.keys(initial) as (keyof SupplierFormValues)[];
  const [values, setValues] = useState(initial);
  // The arrow function delays reading `exit`, which is declared further down and itself needs
  // `running` from these actions. Passing `exit.finish` directly would throw, because `exit` is
  // not initialized yet.
  const actions = useSupplierActions(() => exit.finish());
  const { run, running, failure, scroller } = actions;
  const exit = useFormExit({
    isUnsaved: fields.some((field) => values[field] !== initial[field]),
    isBusy: running !== null,
    fallback: SUPPLIERS_ROUTE,
  });
  // Gathered once because the notice and the removal part receive the same props.
  const standing = { actions, archived, inactive, onDelete, onRestore, onSetActive };

  // Validation sees the same normalized values that `onSave` receives, so what is checked is what
  // is saved. The unsaved check compares the raw values instead.
  const normalized = normalizeSupplierFormValues(values);
  const errors: Partial<SupplierFormValues> = validateSupplierFormValues(normalized);
  const firstWrong = fields.find((field) => errors[field]);
  const inputs = useRef<Partial<Record<keyof SupplierFormValues, TextInput | null>>>({});
  const [showsErrors, setShowsErrors] = useState(false);
  // An invalid form is not sent: the errors become visible and the first wrong field gets the
  // focus. Errors are recomputed on each render, so after a failed attempt a message disappears as
  // soon as its field is corrected.
  const save = () => {
    setShowsErrors(firstWrong !== undefined);
    if (firstWrong) inputs.current[firstWrong]?.focus();
    else run("save", () => onSave(normalized));
  };
  // An archived supplier cannot be edited even by a user with the edit right. The page is also
  // read-only while any action is running.
  const isReadOnly = !editable || archived;
  // Connects a field to its value, error and input. The ref stores the native input under the
  // field's name, which is how `save` can focus it; React passes null on unmount, clearing the
  // entry.
  const fieldOf = (field: keyof SupplierFormValues) => ({
    ref: (input: TextInput | null) => {
      inputs.current[field] = input;
    },
    error: showsErrors ? errors[field] : undefined,
    value: values[field],
    // Updates from the previous state, so changes to two fields in quick succession do not
    // overwrite each other. Only the mobile text goes through `mobileIn`.
    onChangeText: (text: string) =>
      setValues((old) => ({ ...old, [field]: field === "mobile" ? mobileIn(text) : text })),
    editable: !isReadOnly,
  });

  return (
    <FormPage
      title={initialData ? "ویرایش تامین‌کننده" : "تامین‌کننده جدید"}
      closeLabel="بستن فرم تامین‌کننده"
      saveLabel="ذخیره تامین‌کننده"
      onSave={save}
      isSaving={running === "save"}
      isReadOnly={isReadOnly || running !== null}
      exit={exit}
      scroller={scroller}
    >
      <View className="my-2 size-20 items-center justify-center self-center rounded-2xl bg-accent-soft">
        <Icon as={BriefcaseBusiness} size={ICON_SIZE.xxl} color="accentSoftForeground" />
      </View>
      {failure ? <AlertLine text={failure} /> : null}
      {editable ? null : <LockedNote text="دسترسی ویرایش تامین‌کننده ندارید؛ اطلاعات فقط نمایش داده می‌شود." />}
      <SupplierNotice {...standing} />
      <FormCard>
        <FormField
          {...fieldOf("name")}
          label="نام"
          required
          placeholder="نام تامین‌کننده"
          autoFocus={!initialData}
        />
        <FormField
          {...fieldOf("mobile")}
          {...NUMERIC_KEYBOARD_DONE_PROPS}
          label="موبایل"
          placeholder="شماره موبایل"
          keyboardType="phone-pad"
          script="digits"
          textAlign="right"
        />
        <FormField
          {...fieldOf("email")}
          label="ایمیل"
          placeholder="آدرس ایمیل"
          keyboardType="email-address"
          autoCapitalize="none"
          autoCorrect={false}
          script="latin"
        />
        <FormField {...fieldOf("address")} label="نشانی" placeholder="نشانی (اختیاری)" multiline />
      </FormCard>
      <SupplierRemoval {...standing} name={initial.name} />
    </FormPage>
  );
}
