/*
 * Fetches the operations with their example cards, checks the reply's shape through
 * `readOperation`, and makes the preview addresses complete before the result enters the query
 * cache, so screens can use them directly.
 */
import { useQuery } from "@tanstack/react-query";
import { list, listOrEmpty, record, text } from "@/core/http/shape";
import { useBusinessStore } from "@/core/session/business-store";
import type { StudioExampleCard, StudioOperation } from "@/domain/studio/operations";
import { toPreviewUrl } from "./preview-url";
import { studioKeys } from "./query-keys";
import { fetchStudio } from "./requests";

const readOperation = record<StudioOperation>({
  exampleCards: listOrEmpty(record<StudioExampleCard>({ tags: listOrEmpty(text) })),
});

/** Loads the studio operations that the server offers this business, with their samples. */
export function useStudioOperations() {
  // The value is not used, but the subscription renders again when the business changes, so the
  // query key is built anew.
  useBusinessStore(({ currentBusinessId }) => currentBusinessId);
  return useQuery({
    queryKey: studioKeys.operations(),
    queryFn: async (): Promise<StudioOperation[]> => {
      const operations = await fetchStudio(
        "/v0/assets/studio/operations",
        { method: "GET" },
        "خطا در دریافت عملیات استودیو",
        list(readOperation),
      );
      // Copies each card; a missing or empty preview address becomes null.
      return operations.map((operation) => ({
        ...operation,
        exampleCards: operation.exampleCards.map((card) => ({
          ...card,
          previewUrl: card.previewUrl ? toPreviewUrl(card.previewUrl) : null,
        })),
      }));
    },
  });
}
