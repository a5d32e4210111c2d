import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { getUserFacingErrorMessage } from "@/core/errors";
import { record, recordOrEmpty } from "@/core/http/shape";
import { useBusinessStore } from "@/core/session/business-store";
import { Toast } from "@/ui/toast";
import { studioKeys } from "../query-keys";
import { fetchStudio } from "../requests";

/** The shop's logo and colours, and which of its details the studio shows in pictures. */
export type StudioBrandKit = {
  /** "KIT" for a logo chosen in the studio, "BUSINESS" for the business's own, "NONE" if there is no logo. */
  logo: { url: string | null; source: string };
  primaryColor: string | null;
  secondaryColor: string | null;
  colorsFromStorefront: boolean;
  showLogo: boolean;
  showTitle: boolean;
  showPhone: boolean;
  showAddress: boolean;
};

/** A null logo restores the business's own. If both colours are null, those of the online shop are used. */
export type StudioBrandKitChange = Partial<Omit<StudioBrandKit, "logo" | "colorsFromStorefront">> & {
  logoAssetId?: string | null;
};

const readKit = record<StudioBrandKit>({ logo: recordOrEmpty<StudioBrandKit["logo"]>() });
const PATH = "/v0/assets/studio/brand-kit";
const NOT_SAVED = "ذخیره برند ناموفق بود";

export function useStudioBrandKit() {
  const businessId = useBusinessStore(({ currentBusinessId }) => currentBusinessId);
  return useQuery({
    queryKey: studioKeys.brandKit(),
    queryFn: () => fetchStudio(PATH, { method: "GET" }, "دریافت برند ناموفق بود", readKit),
    enabled: businessId !== null,
    staleTime: 60_000,
  });
}

/** Updates the cache optimistically and rolls back on failure. Only the logo waits for the server's response. */
export function useUpdateStudioBrandKit() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async (change: StudioBrandKitChange) =>
      await fetchStudio(PATH, { method: "PUT", body: JSON.stringify(change) }, NOT_SAVED, readKit),
    onMutate: async ({ logoAssetId: _, ...shown }) => {
      // Keep this business's query key for the response, because the user may switch businesses before it arrives.
      const queryKey = studioKeys.brandKit();
      await client.cancelQueries({ queryKey });
      const before = client.getQueryData<StudioBrandKit>(queryKey);
      if (before) client.setQueryData<StudioBrandKit>(queryKey, { ...before, ...shown });
      return { queryKey, before };
    },
    onSuccess: (kit, _, { queryKey }) => client.setQueryData(queryKey, kit),
    onError: (error, _, kept) => {
      if (kept?.before) client.setQueryData(kept.queryKey, kept.before);
      Toast.show({ type: "error", text1: "برند من", text2: getUserFacingErrorMessage(error, NOT_SAVED) });
    },
  });
}
