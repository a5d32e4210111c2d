/*
 * Creates or edits a customer, depending on whether `initialData` is given. The texts and the
 * group ids are held as local state and compared with the initial values, so that `FormFrame`
 * knows whether something has changed. On saving, the texts pass through `newCustomerOf`, and the
 * groups are added only if the user may set them. The group field opens a picker sheet, which
 * reports back only on confirmation.
 */
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import User from "lucide-react-native/icons/user";
import { type ReactNode, useState } from "react";
import { Pressable, View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import { mobileIn } from "@/domain/text/pasted";
import type { Customer, NewCustomer } from "@/records/customers/api";
import { customerGroupSummary, useCustomerGroups } from "@/records/customers/groups";
import { newCustomerOf, type QuickCustomer } from "@/records/customers/quick-customer";
import { cn } from "@/ui/cn";
import { ClearFormButton } from "@/ui/form/clear-form-button";
import { FieldLabel } from "@/ui/form/field-label";
import { FormCard, useControlFill } from "@/ui/form/form-card";
import { FormField } from "@/ui/form/form-field";
import { FormFrame } from "@/ui/form/form-frame";
import { NUMERIC_KEYBOARD_DONE_PROPS } from "@/ui/form/numeric-keyboard";
import { withImpact } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { LockedNote } from "@/ui/locked-note";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { CustomerGroupPickerSheet } from "./customer-group-picker-sheet";

type CustomerFormProps = {
  /** The customer to edit; undefined for a new one. */
  initialData?: Customer;
  /**
   * Its promise is passed on to `FormFrame`, which has no other way to learn the outcome. It
   * should therefore settle only when the save is finished, and reject if the save failed.
   */
  onSave: (customer: NewCustomer) => Promise<unknown>;
  readOnly?: boolean;
  /**
   * Has no effect unless `readOnly` is set too.
   */
  readOnlyNote?: string;
  /** Shown below the fields. */
  extraContent?: ReactNode;
};

export function CustomerForm(props: CustomerFormProps) {
  const { initialData, onSave, readOnly = false, readOnlyNote, extraContent } = props;
  const { unknown, can } = usePermissions();
  // Unknown permissions count as allowed. A user who is known to lack the right sees no group
  // field, and the saved value then has no `customerGroupIds` at all, which is different from an
  // empty list.
  const mayGroup = unknown || can("customers.groups");
  const initial = {
    firstName: initialData?.firstName ?? "",
    lastName: initialData?.lastName ?? "",
    mobile: initialData?.mobile ?? "",
    email: initialData?.email ?? "",
  };
  const initialGroups = initialData?.customerGroupIds ?? [];
  // State takes the initial values on the first render only. To show another customer, the form
  // has to be mounted again, for example with a different `key`.
  const [texts, setTexts] = useState(initial);
  // The comparison below checks the length and then looks up each id, so it relies on the ids
  // being unique.
  const [groupIds, setGroupIds] = useState(initialGroups);
  // Ignore the order of the groups, because the group picker sorts them even if the user changes nothing.
  const hasNewGroups =
    groupIds.length !== initialGroups.length || !groupIds.every((id) => initialGroups.includes(id));

  // Taken from `initial`, so a text field added there joins the check for changes by itself.
  const fields = Object.keys(initial) as (keyof QuickCustomer)[];
  // An edited text is compared exactly: "Ali" with a space added counts as a change. In a new
  // customer, a field that holds only spaces still counts as empty.
  const isTextChanged = (field: keyof QuickCustomer) =>
    initialData ? texts[field] !== initial[field] : texts[field].trim() !== "";
  // The props that tie an input to its text. They are spread first, so props written after them on
  // a field would override them.
  const fieldOf = (field: keyof QuickCustomer) => ({
    value: texts[field],
    // The mobile number goes through `mobileIn` on every change, so the state holds its result
    // rather than the raw input. The updater form keeps the other fields up to date if two changes
    // arrive before the next render.
    onChangeText: (text: string) =>
      setTexts((old) => ({ ...old, [field]: field === "mobile" ? mobileIn(text) : text })),
    editable: !readOnly,
  });

  // If the groups are unchanged, the customer's own list is sent back as it came, whether
  // undefined or in its original order. With stored ids [7, 3], a picker result of [3, 7] is no
  // change, so [7, 3] is sent. A new customer sends the current selection, even if it is empty.
  return (
    <FormFrame
      title={initialData ? "ویرایش مشتری" : "مشتری جدید"}
      closeLabel="بستن فرم"
      saveLabel="ذخیره مشتری"
      isReadOnly={readOnly}
      isChanged={fields.some(isTextChanged) || hasNewGroups}
      problem={!texts.firstName.trim() && "لطفاً نام مشتری را وارد کنید"}
      save={() =>
        onSave({
          ...newCustomerOf(texts),
          ...(mayGroup && {
            customerGroupIds: initialData && !hasNewGroups ? initialData.customerGroupIds : groupIds,
          }),
        })
      }
      failureLog="[CustomerForm] Error saving customer:"
      leaveAfterMs={300}
      floating={
        initialData ? null : (
          <ClearFormButton
            onClear={() => {
              // The clear button exists only for a new customer, whose initial texts are all
              // blank.
              setTexts(initial);
              setGroupIds([]);
              // Puts back the values from the render in which the button was pressed. `texts` and
              // `groupIds` are captured there, so clearing them does not affect this function, but
              // whatever was typed after the clearing is replaced.
              return () => {
                setTexts(texts);
                setGroupIds(groupIds);
              };
            }}
          />
        )
      }
    >
      <View className="my-2 size-20 items-center justify-center self-center rounded-full bg-accent-soft">
        <Icon as={User} size={ICON_SIZE.xxl} color="accentSoftForeground" />
      </View>
      {readOnly && readOnlyNote ? <LockedNote text={readOnlyNote} /> : null}
      <FormCard>
        <FormField
          {...fieldOf("firstName")}
          label="نام"
          required
          placeholder="نام مشتری"
          autoFocus={!initialData}
        />
        <FormField {...fieldOf("lastName")} label="نام خانوادگی" placeholder="نام خانوادگی (اختیاری)" />
        <FormField
          {...fieldOf("mobile")}
          {...NUMERIC_KEYBOARD_DONE_PROPS}
          keyboardType="phone-pad"
          label="موبایل"
          placeholder="شماره موبایل (اختیاری)"
          script="digits"
          textAlign="right"
        />
        <FormField
          {...fieldOf("email")}
          label="ایمیل"
          placeholder="آدرس ایمیل (اختیاری)"
          keyboardType="email-address"
          autoCapitalize="none"
          autoCorrect={false}
          script="latin"
        />
        {mayGroup ? <GroupField selectedIds={groupIds} onChange={setGroupIds} isReadOnly={readOnly} /> : null}
      </FormCard>
      {extraContent}
    </FormFrame>
  );
}

type GroupFieldProps = { selectedIds: number[]; onChange: (ids: number[]) => void; isReadOnly: boolean };

/**
 * Keeps the sheet's open state to itself, so opening or closing the sheet does not render the
 * whole form again.
 */
function GroupField({ selectedIds, onChange, isReadOnly }: GroupFieldProps) {
  // Loaded as soon as the field appears, unlike in the sheet, because the summary needs the groups
  // before the sheet is opened.
  const groups = useCustomerGroups();
  const fill = useControlFill();
  const [isOpen, setIsOpen] = useState(false);
  const summary = customerGroupSummary(selectedIds, groups.data, groups.isPending);
  return (
    <View className="gap-1.5">
      <FieldLabel rootClassName="self-end">گروه‌های مشتریان</FieldLabel>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="انتخاب گروه‌های مشتریان"
        accessibilityValue={spokenValue("", summary)}
        disabled={isReadOnly}
        onPress={withImpact(() => setIsOpen(true))}
        className={cn(
          "min-h-12 flex-row-reverse items-center gap-2 rounded-xl border border-border px-3 py-2 active:opacity-70",
          fill,
          isReadOnly && "opacity-45",
        )}
      >
        <Text numberOfLines={2} className={cn("flex-1", selectedIds.length === 0 && "text-muted-foreground")}>
          {summary}
        </Text>
        <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />
      </Pressable>
      <CustomerGroupPickerSheet
        isOpen={isOpen}
        onClose={() => setIsOpen(false)}
        selectedIds={selectedIds}
        onChange={onChange}
      />
    </View>
  );
}
