import { useEffect, useState } from "react";
import { useStore } from "zustand";
import type { InventoryFormType } from "@/domain/inventory/form-types";
import { showDraftRestored, useFormDraft } from "@/ui/form/use-form-draft";
import { inventoryDocumentDraftScope, parseInventoryDocumentDraft } from "./document-draft";
import {
  chooseType,
  createDocumentForm,
  documentToEdit,
  type InventoryDocumentInitialData,
  isEditedDocumentChanged,
  isNewDocumentChanged,
  newDocument,
} from "./document-form";

type DocumentFormOptions = {
  mode: "create" | "edit";
  initialType?: InventoryFormType;
  /** Whether the form was opened for `initialType`. If not, `initialType` is only the default. */
  isTypeAsked?: boolean;
  /** The document types that the user may create. */
  types?: readonly InventoryFormType[];
  initialData?: InventoryDocumentInitialData;
};

/** The document in the form, filled from the record that is edited and from an unfinished draft on this phone. */
export function useDocumentForm(options: DocumentFormOptions) {
  const { mode, initialType, isTypeAsked = false, types, initialData } = options;
  const [form] = useState(() => createDocumentForm(newDocument(initialType)));
  const document = useStore(form);
  const [isHydrated, setIsHydrated] = useState(false);
  const [recordedBranchId, setRecordedBranchId] = useState<number | null>(null);
  const isChanged =
    mode === "create"
      ? isNewDocumentChanged(document, initialType)
      : isEditedDocumentChanged(document, initialData);
  // Users who may only correct the stock get a separate draft, because the normal one may contain a colleague's
  // unfinished count. These users may not create counts, and with another type, a counted 20 would mean "add 20".
  const [isCorrecting] = useState(types?.includes("COUNT") === false);
  const scope = inventoryDocumentDraftScope(mode, initialData?.id);
  const draft = useFormDraft({
    scope: isCorrecting ? `${scope}:corrections` : scope,
    value: document,
    active: isHydrated,
    // Store no draft of an unchanged document, as restoring it later would hide what colleagues have changed since.
    isEmpty: () => !isChanged,
    parse: parseInventoryDocumentDraft,
  });

  const { status, restored, clear } = draft;
  useEffect(() => {
    if (isHydrated || status !== "ready" || (mode === "edit" && !initialData)) return;
    if (initialData) form.setState(documentToEdit(initialData));
    if (restored && (mode === "create" || restored.documentType === "GOODS_RECEIPT")) {
      const isCount = restored.documentType === "COUNT";
      form.setState(({ filled }) => ({
        ...restored,
        countStartedAt: isCount ? restored.countStartedAt : null,
        filled: restored.filled ?? filled,
      }));
      // Switch to `initialType` if the user asked for it and the draft has neither lines nor a started count.
      const isBare = restored.items.length === 0 && form.getState().countStartedAt === null;
      if (initialType && isTypeAsked && isBare) chooseType(form, initialType);
      showDraftRestored();
    } else if (restored) void clear();
    setRecordedBranchId(form.getState().branchId);
    setIsHydrated(true);
  }, [form, isHydrated, status, restored, clear, mode, initialType, isTypeAsked, initialData]);

  useEffect(() => {
    if (!isHydrated || !initialData) return;
    // On slow connections, the colours and sizes in the titles arrive only after the form has been filled.
    const titles = new Map(initialData.items.map((item) => [item.variantId, item.variantTitle]));
    form.setState(({ items }) => ({
      items: items.map((item) => ({
        ...item,
        variantTitle: titles.get(item.variantId) ?? item.variantTitle,
      })),
    }));
  }, [form, isHydrated, initialData]);

  return { form, document, isHydrated, isChanged, recordedBranchId, draft };
}
