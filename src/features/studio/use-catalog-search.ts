import { keepPreviousData, useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { useBusinessStore } from "@/core/session/business-store";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { fetchStudioCatalogProducts } from "./catalog-products";
import { studioKeys } from "./query-keys";

const PAUSE_MS = 300;

/** Searches the catalog's products as the user types. The last results stay until the next ones have loaded. */
export function useStudioCatalogSearch(text: string, enabled = true) {
  useBusinessStore(({ currentBusinessId }) => currentBusinessId);
  const search = useDebouncedValue(text.trim(), PAUSE_MS);
  const products = useQuery({
    queryKey: studioKeys.catalog(search),
    queryFn: () => fetchStudioCatalogProducts(search),
    placeholderData: keepPreviousData,
    enabled,
  });
  const [shown, setShown] = useState(search);
  if (shown !== search && !products.isPlaceholderData) setShown(search);
  return {
    ...products,
    /** Whether a search text filtered the displayed results. The text field may already contain newer text. */
    isNarrowed: shown !== "",
  };
}
