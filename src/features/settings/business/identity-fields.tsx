/*
 * Lays out the inputs of the shop identity form and a note on what is still missing. It keeps no
 * form data itself: values, errors and the busy state come from the identity object, and each edit
 * goes back through it. Small helpers build the props for a field from its key, so label, help,
 * error and value stay matched. The only state used here is which help text is open.
 */
import CircleCheck from "lucide-react-native/icons/circle-check";
import Info from "lucide-react-native/icons/info";
import type { ReactNode } from "react";
import { View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { LabelRow, useOpenHelp } from "../kit/help";
import { NUMBER_INPUT } from "../kit/number-input";
import { CategoryField } from "./category-field";
import { IDENTITY_FIELD_LIMITS, type IdentityField, missingIdentityFields } from "./identity-form";
import { LogoField } from "./logo-field";
import type { IdentityForm } from "./use-identity-form";

/**
 * Also used by the completeness note. The Record type makes the compiler demand a label for every
 * field that has a limit.
 */
const LABELS: Record<IdentityField, string> = {
  name: "نام فروشگاه",
  storeTitle: "عنوان فروشگاه",
  storeCategory: "دسته‌بندی فروشگاه",
  phone: "شماره تماس",
  description: "درباره فروشگاه",
};

/**
 * The logo has a help text but is not an IdentityField, since it is stored apart from the text
 * values.
 */
const HELP: Record<IdentityField | "logo", string> = {
  logo: "لوگو در بالای اپلیکیشن، در فروشگاه آنلاین و روی فاکتورها دیده می‌شود.",
  name: "نامی که در این اپلیکیشن، پنل و فاکتورها به‌عنوان نام کسب‌وکار شما دیده می‌شود.",
  storeTitle:
    "عنوانی که در صفحه اصلی فروشگاه آنلاین و نتایج جستجوی گوگل نمایش داده می‌شود؛ می‌تواند با نام کسب‌وکار فرق داشته باشد.",
  storeCategory:
    "حوزه فعالیت فروشگاه. در صفحه «دربارهٔ ما» به مشتری نشان داده می‌شود و دستیار هم برای پیشنهادهایش از آن استفاده می‌کند.",
  phone: "شماره‌ای که مشتری برای تماس با فروشگاه می‌بیند؛ شماره ثابت با کد شهر یا شماره موبایل فروشگاه.",
  description:
    "متن صفحه «دربارهٔ ما» در فروشگاه آنلاین از همین توضیحات ساخته می‌شود و در نتایج جستجو هم همین متن دیده می‌شود.",
};

/** The description's length is displayed once it has reached this number of characters. */
const COUNTED_FROM = IDENTITY_FIELD_LIMITS.description - 200;

/**
 * Android centres multiline text vertically by default, so the alignment is needed for typing to
 * start at the top.
 */
const TALL = { minHeight: 112, textAlignVertical: "top" } as const;

export function IdentityFields({ identity }: { identity: IdentityForm }) {
  const { form, errorOf, edit, isBusy } = identity;
  // A single key is compared with each field, so at most one help text is open at a time.
  const { openHelp, toggleHelp } = useOpenHelp<IdentityField | "logo">();
  const help = (key: IdentityField | "logo") => ({
    helpText: HELP[key],
    isHelpOpen: openHelp === key,
    onToggleHelp: () => toggleHelp(key),
  });
  // These props are for the frame around an input. The input itself gets only the fact that there
  // is an error, not its text.
  const block = (field: IdentityField) => ({ label: LABELS[field], error: errorOf(field), ...help(field) });
  // Inputs are read-only during a save because a successful one replaces the whole form with the
  // saved profile, which would discard anything typed meanwhile.
  const input = (field: IdentityField) => ({
    accessibilityLabel: LABELS[field],
    value: form.values[field],
    onChangeText: (text: string) => edit(field, text),
    invalid: Boolean(errorOf(field)),
    readOnly: isBusy,
  });
  // Trimmed like the length check and the patch, so the counter agrees with both. It appears from
  // 2000 - 200 = 1800 characters: 1799 shows nothing, 1800 shows the count.
  const descriptionLength = form.values.description.trim().length;
  return (
    <>
      <View className="gap-2">
        <LabelRow label="لوگوی فروشگاه" {...help("logo")} />
        <LogoField identity={identity} />
      </View>
      <FieldBlock {...block("name")}>
        <SheetInput {...input("name")} placeholder="فروشگاه نارون" />
      </FieldBlock>
      <FieldBlock {...block("storeTitle")}>
        <SheetInput {...input("storeTitle")} placeholder="فروشگاه آنلاین پوشاک" />
      </FieldBlock>
      <FieldBlock {...block("storeCategory")}>
        <CategoryField {...input("storeCategory")} />
      </FieldBlock>
      <FieldBlock {...block("phone")}>
        <SheetInput
          {...input("phone")}
          placeholder="۰۲۱۱۲۳۴۵۶۷۸"
          keyboardType="phone-pad"
          style={NUMBER_INPUT}
        />
      </FieldBlock>
      <FieldBlock {...block("description")}>
        <SheetInput
          {...input("description")}
          placeholder="در چند جمله بنویسید فروشگاه شما چه می‌فروشد و چه چیزی آن را متفاوت می‌کند."
          multiline
          style={TALL}
        />
        {descriptionLength >= COUNTED_FROM ? (
          <Text className="font-num text-[12px] text-muted-foreground">
            {`${faNumber(descriptionLength)} از ${faNumber(IDENTITY_FIELD_LIMITS.description)} کاراکتر`}
          </Text>
        ) : null}
      </FieldBlock>
      <CompletenessNote identity={identity} />
    </>
  );
}

type FieldBlockProps = {
  label: string;
  helpText: string;
  error?: string;
  isHelpOpen: boolean;
  onToggleHelp: () => void;
  children: ReactNode;
};

/**
 * Whatever is left after taking out the error and the children is passed to the label row. The
 * error is a polite live region, so that Android screen readers announce it when it appears.
 */
function FieldBlock({ error, children, ...label }: FieldBlockProps) {
  return (
    <View className="gap-2">
      <LabelRow {...label} />
      {children}
      {error ? (
        <Text accessibilityLiveRegion="polite" className="font-num text-[12px] text-danger-text">
          {error}
        </Text>
      ) : null}
    </View>
  );
}

/** Lists the fields that the store guide still requires, or says that none is missing. */
function CompletenessNote({ identity: { form, isChanged } }: { identity: IdentityForm }) {
  // Reads the current values, including edits that are not saved yet, so the note changes while
  // the user types.
  const missing = missingIdentityFields(form.values).map((field) => LABELS[field]);
  const isComplete = missing.length === 0;
  // With phone and description blank, the text joins those two labels. With nothing missing, it
  // depends on unsaved changes: if there are some, saving is said to complete the step; if not,
  // the information is said to be complete.
  const text = !isComplete
    ? `برای کامل‌شدن مرحله راهنما هنوز لازم است: ${missing.join("، ")}`
    : isChanged
      ? "با ثبت این فرم، مرحله «اطلاعات هویتی فروشگاه» کامل می‌شود."
      : "اطلاعات هویتی فروشگاه کامل است.";
  return (
    <View
      className={cn(
        "flex-row-reverse items-start gap-2 rounded-xl p-3",
        isComplete ? "bg-accent-soft" : "bg-surface-secondary",
      )}
    >
      <View className="pt-0.5">
        <Icon
          as={isComplete ? CircleCheck : Info}
          size={ICON_SIZE.sm}
          color={isComplete ? "accentSoftForeground" : "mutedForeground"}
        />
      </View>
      <Text
        className={cn(
          "min-w-0 flex-1 text-[13px]",
          isComplete ? "text-accent-soft-foreground" : "text-muted-foreground",
        )}
      >
        {text}
      </Text>
    </View>
  );
}
