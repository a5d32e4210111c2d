/*
 * Shows the form for a new inventory document. The user's permissions decide which types are
 * offered, the route's `type` parameter decides which one is selected first, and saving runs
 * through the create mutation.
 */
import { useLocalSearchParams } from "expo-router";
import { usePermissions } from "@/core/access/permission-checks";
import {
  INVENTORY_FORM_TYPES,
  type InventoryFormType,
  inventoryFormTypeOf,
} from "@/domain/inventory/form-types";
import { useCreateInventoryDocument } from "../older/api";
import { InventoryDocumentForm } from "./inventory-document-form";

/** The document types for users who may correct the stock but not create other inventory documents. */
const CORRECTIONS: readonly InventoryFormType[] = ["ADJUSTMENT_IN", "ADJUSTMENT_OUT", "WASTE"];

export function CreateInventoryDocumentPage() {
  const { type } = useLocalSearchParams();
  const { unknown, can } = usePermissions();
  const types = unknown || can("inventory.documents") ? INVENTORY_FORM_TYPES : CORRECTIONS;
  // Searching the offered types keeps a route from opening one that the user is not offered. If
  // only corrections are offered, a request for COUNT finds nothing, and the form starts with
  // ADJUSTMENT_IN.
  const asked = types.find((one) => one === inventoryFormTypeOf(type));
  const create = useCreateInventoryDocument();
  return (
    <InventoryDocumentForm
      mode="create"
      initialType={asked ?? types[0]}
      isTypeAsked={asked !== undefined}
      types={types}
      onSave={(receipt) => create.mutateAsync(receipt)}
      isSaving={create.isPending}
    />
  );
}
