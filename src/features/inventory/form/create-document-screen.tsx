import { useLocalSearchParams } from "expo-router";
import { inventoryFormTypeOf } from "@/domain/inventory/form-types";
import { useCreateInventoryDocument } from "../older/api";
import { InventoryDocumentForm } from "./inventory-document-form";

export function CreateInventoryDocumentPage() {
  const { type } = useLocalSearchParams();
  const create = useCreateInventoryDocument();
  return (
    <InventoryDocumentForm
      mode="create"
      initialType={inventoryFormTypeOf(type) ?? undefined}
      onSave={(receipt, idempotencyKey) => create.mutateAsync({ ...receipt, idempotencyKey })}
      isSaving={create.isPending}
    />
  );
}
