/*
 * Holds the state of the form for both a new and a saved category; `initialData` decides which.
 * `fields` is the one copy of the entered values, and the name input, the parent picker, the
 * advanced card and the smart suggestion all write to it through `change`. `FormFrame` gets the
 * save function, which turns the fields into a `CategoryInput` for `onSave`. The suggestion sheet
 * and the clear dialog sit beside the frame, each opened by its own flag.
 */
import Folder from "lucide-react-native/icons/folder";
import Sparkles from "lucide-react-native/icons/sparkles";
import Trash2 from "lucide-react-native/icons/trash-2";
import { useState } from "react";
import { View } from "react-native";
import { type Category, type CategoryInput, categoryKeys, useCategories } from "@/records/categories";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { FormCard } from "@/ui/form/form-card";
import { FormField } from "@/ui/form/form-field";
import { FormFrame } from "@/ui/form/form-frame";
import { TextLink } from "@/ui/text-link";
import { Toast } from "@/ui/toast";
import { ParentPicker } from "../parent-picker";
import { AdvancedFields } from "./advanced-fields";
import {
  type CategoryFields,
  type CategorySuggestion,
  categoryInput,
  EMPTY_CATEGORY,
  fieldsOf,
  hasInput,
  isSameCategory,
  missingTexts,
} from "./category-fields";
import { CategoryMagicSheet } from "./category-magic-sheet";

type CategoryFormProps = {
  /** The category to edit; omitted for a new one. */
  initialData?: Category;
  /**
   * Has to return a promise, which is passed on to `FormFrame`; its value is not read here.
   */
  onSave: (input: CategoryInput) => Promise<unknown>;
  /**
   * Disables the suggestion and clear links, so neither can be started from here during a save.
   */
  isSaving: boolean;
};

export function CategoryForm({ initialData, onSave, isSaving }: CategoryFormProps) {
  // Until the categories have loaded, the picker gets an empty list and the rest of the form can
  // already be used.
  const { data: categories = [] } = useCategories();
  // Computed on each render to compare against, whereas `useState` takes it just once. A later
  // `initialData` therefore does not overwrite what the user has typed.
  const initial = initialData ? fieldsOf(initialData) : EMPTY_CATEGORY;
  const [fields, setFields] = useState(initial);
  // Merges into the latest state rather than the rendered one, so two changes made before the next
  // render are both kept.
  const change = (changes: Partial<CategoryFields>) => setFields((old) => ({ ...old, ...changes }));
  const [isMagicOpen, setIsMagicOpen] = useState(false);
  const [asksToClear, setAsksToClear] = useState(false);
  // A saved category is compared text by text, so typing the old value back makes it unchanged
  // again, while an added space counts as a change.
  const isChanged = initialData ? !isSameCategory(fields, initial) : hasInput(fields);

  const clear = () => {
    // Also puts back the active switch and removes the parent. `isChanged` is then false for a new
    // category, which hides the clear link.
    setFields(EMPTY_CATEGORY);
    Toast.show({ type: "info", text1: "پاک شد", text2: "فرم پاک شد" });
  };
  // The sheet hands over all suggested texts. With a name already entered, a suggestion of name
  // and slug fills in just the slug.
  const applySuggestion = (suggestion: CategorySuggestion) => {
    const missing = missingTexts(fields, suggestion);
    // With nothing missing this merges an empty object, which leaves every value as it was.
    change(missing);
    Toast.show(
      Object.keys(missing).length > 0
        ? { type: "success", text1: "اعمال شد", text2: "پیشنهاد هوشمند روی فیلدهای خالی اعمال شد" }
        : { type: "info", text1: "بدون تغییر", text2: "فیلد خالی برای اعمال پیشنهاد وجود نداشت" },
    );
  };

  // The name is the one field checked here: `problem` is a text while the trimmed name is empty,
  // so spaces do not pass as a name, and false otherwise.
  return (
    <>
      <FormFrame
        title={initialData ? "ویرایش دسته‌بندی" : "دسته‌بندی جدید"}
        closeLabel="بستن فرم دسته‌بندی"
        saveLabel="ذخیره دسته‌بندی"
        isChanged={isChanged}
        problem={!fields.name.trim() && "لطفاً نام دسته‌بندی را وارد کنید"}
        save={() => onSave(categoryInput(fields, !initialData))}
        listsKey={categoryKeys.lists()}
        failureLog="[CategoryForm] Error saving category:"
        leaveAfterMs={300}
      >
        <FormCard>
          <FormField
            label="نام دسته‌بندی"
            required
            placeholder="پوشاک"
            value={fields.name}
            onChangeText={(name) => change({ name })}
          />
          <ParentPicker
            label="دسته‌بندی والد"
            icon={Folder}
            noParentText="بدون والد"
            records={categories}
            ownId={initialData?.id}
            parentId={fields.parentId}
            onChange={(parentId) => change({ parentId })}
          />
        </FormCard>
        <AdvancedFields fields={fields} onChange={change} />
        <View className="flex-row-reverse justify-between">
          <TextLink
            icon={Sparkles}
            className="px-0"
            label="تکمیل هوشمند"
            accessibilityLabel="تکمیل هوشمند دسته‌بندی"
            disabled={isSaving}
            onPress={() => setIsMagicOpen(true)}
          />
          {!initialData && isChanged ? (
            <TextLink
              icon={Trash2}
              tone="plain"
              className="px-0"
              label="پاک کردن فرم"
              disabled={isSaving}
              onPress={() => setAsksToClear(true)}
            />
          ) : null}
        </View>
      </FormFrame>
      <CategoryMagicSheet
        isOpen={isMagicOpen}
        onOpenChange={setIsMagicOpen}
        mode={initialData ? "edit" : "create"}
        categoryId={initialData?.id}
        {...fields}
        onApply={applySuggestion}
      />
      <ConfirmDialog
        open={asksToClear}
        onOpenChange={setAsksToClear}
        title="پاک کردن فرم"
        description="اطلاعات واردشده پاک شود؟"
        confirmLabel="پاک کردن"
        cancelLabel="انصراف"
        dismissible={false}
        onConfirm={clear}
      />
    </>
  );
}
