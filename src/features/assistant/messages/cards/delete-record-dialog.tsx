/*
 * Asks for confirmation and then deletes a record, using a table that pairs each entity type with
 * its noun and delete hook. `isDeletable` narrows a type to the table's keys, which a caller needs
 * before it can render the dialog.
 */
import type { CardEntityType } from "@/domain/assistant/card-data";
import { useDeleteCategory } from "@/records/categories";
import { useDeleteCurrency } from "@/records/currencies";
import { useDeleteCustomer } from "@/records/customers/api";
import { useDeleteProduct } from "@/records/products/api";
import { useDeleteUnit } from "@/records/units";
import { ConfirmDialog } from "@/ui/confirm-dialog";

/**
 * An entry here is enough to make a type deletable, since both `Deletable` and `isDeletable`
 * follow the keys. Orders have none.
 */
const DELETIONS = {
  product: { noun: "محصول", useDelete: useDeleteProduct },
  category: { noun: "دسته‌بندی", useDelete: useDeleteCategory },
  unit: { noun: "واحد", useDelete: useDeleteUnit },
  currency: { noun: "ارز", useDelete: useDeleteCurrency },
  customer: { noun: "مشتری", useDelete: useDeleteCustomer },
};
type Deletable = keyof typeof DELETIONS;

export const isDeletable = (entityType: CardEntityType): entityType is Deletable =>
  Object.hasOwn(DELETIONS, entityType);

type DeleteRecordDialogProps = {
  entityType: Deletable;
  id: number;
  isOpen: boolean;
  onClose: () => void;
};

/** Must have the entity type as its `key`: each type has a different hook, which must not change between renders. */
export function DeleteRecordDialog({ entityType, id, isOpen, onClose }: DeleteRecordDialogProps) {
  const { noun, useDelete } = DELETIONS[entityType];
  // Called on every render, even while closed; nothing is deleted until `onConfirm` calls
  // `mutate`.
  const { mutate } = useDelete();
  return (
    <ConfirmDialog
      open={isOpen}
      onOpenChange={(open) => !open && onClose()}
      title={`حذف ${noun}`}
      description={`آیا مطمئن هستید که می‌خواهید این ${noun} را حذف کنید؟`}
      confirmLabel="حذف"
      cancelLabel="انصراف"
      confirmTone="danger"
      onConfirm={() => mutate(id)}
    />
  );
}
