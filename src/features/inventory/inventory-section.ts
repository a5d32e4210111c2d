import { useLocalSearchParams, useNavigation } from "expo-router";
import {
  type InventoryDocumentStatus,
  type InventoryDocumentType,
  isInventoryDocumentStatus,
  isInventoryDocumentType,
} from "@/domain/inventory/document-labels";

/** "legacy" lists goods receipts, and the documents from before stock documents existed. */
export type InventoryDocumentView = "legacy" | "stock";

type SectionParams = { documentType?: string; documentStatus?: string; documentView?: string };
type SectionFilters = { type?: InventoryDocumentType; status?: InventoryDocumentStatus };

/**
 * Reads the view and filters from the route parameters. The type and status filter only the "legacy" view, so a link
 * with one of them opens that view, unless the link names a view.
 */
export function readInventorySection({ documentType, documentStatus, documentView }: SectionParams) {
  const type = isInventoryDocumentType(documentType) ? documentType : undefined;
  const status = isInventoryDocumentStatus(documentStatus) ? documentStatus : undefined;
  const isView = documentView === "legacy" || documentView === "stock";
  const view: InventoryDocumentView = isView ? documentView : type || status ? "legacy" : "stock";
  return { type, status, view };
}

/** The view and filters of the list of inventory documents. They are route parameters, so that links can set them. */
export function useInventorySection() {
  const params = useLocalSearchParams<SectionParams>();
  const navigation = useNavigation<{ setParams: (params: SectionParams) => void }>();
  return {
    ...readInventorySection(params),
    onViewChange: (view: InventoryDocumentView) => navigation.setParams({ documentView: view }),
    onFiltersChange: ({ type, status }: SectionFilters) =>
      navigation.setParams({ documentType: type, documentStatus: status }),
  };
}
