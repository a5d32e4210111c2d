/*
 * Connects the category form to the mutations for creating and updating. For an edit, the id comes
 * from the route, and `RecordToEdit` passes the loaded record to the form, whose fields start from
 * it.
 */
import { useLocalSearchParams } from "expo-router";
import { useCategory, useCreateCategory, useUpdateCategory } from "@/records/categories";
import { RecordToEdit } from "@/ui/form/record-to-edit";
import { CategoryForm } from "./category-form";

export function CreateCategory() {
  const create = useCreateCategory();
  // `mutateAsync` is used because `onSave` has to return a promise.
  return <CategoryForm onSave={create.mutateAsync} isSaving={create.isPending} />;
}

export function EditCategory() {
  const { categoryId } = useLocalSearchParams<{ categoryId?: string }>();
  // A missing id is parsed as an empty text and gives NaN.
  const category = useCategory(Number.parseInt(categoryId ?? "", 10));
  const update = useUpdateCategory();
  return (
    <RecordToEdit
      query={category}
      title="ویرایش دسته‌بندی"
      closeLabel="بستن فرم دسته‌بندی"
      failedTitle="خطا در بارگذاری دسته‌بندی"
    >
      {(record) => (
        <CategoryForm
          initialData={record}
          onSave={(input) => update.mutateAsync({ filled: record, ...input })}
          isSaving={update.isPending}
        />
      )}
    </RecordToEdit>
  );
}
