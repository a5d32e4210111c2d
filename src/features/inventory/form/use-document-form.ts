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
  /** The user came for this type, and not only for a new document. */
  isTypeAsked?: boolean;
  /** What the user may record. */
  types?: readonly InventoryFormType[];
  initialData?: InventoryDocumentInitialData;
};

/** The document being written, filled from its record and from what was left unfinished on this phone. */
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
  const draft = useFormDraft({
    scope: inventoryDocumentDraftScope(mode, initialData?.id),
    value: document,
    active: isHydrated,
    // Merely opening a document leaves no copy that would hide what others change in it.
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
      // A draft without lines gives way to the type asked for, and always one that somebody began who may do more.
      const isBare = restored.items.length === 0 && form.getState().countStartedAt === null;
      if (initialType && ((isTypeAsked && isBare) || types?.includes(restored.documentType) === false))
        chooseType(form, initialType);
      showDraftRestored();
    } else if (restored) void clear();
    setRecordedBranchId(form.getState().branchId);
    setIsHydrated(true);
  }, [form, isHydrated, status, restored, clear, mode, initialType, isTypeAsked, types, initialData]);

  return { form, document, isHydrated, isChanged, recordedBranchId, draft };
}
