import { useEffect, useState } from "react";
import { usePermissions } from "@/core/access/permission-checks";
import { useBusinessStore } from "@/core/session/business-store";
import { useStudioBrandKit, useUpdateStudioBrandKit } from "../../brand/api";
import { useStudioDraftHydration, useStudioDraftStore } from "../../drafts/drafts-store";
import type { StoryBrand } from "./story-rules";

/** For each flag: its label, its field in the brand kit and in the stored preferences, and its default. */
const FLAGS = {
  logo: { label: "لوگو", kit: "showLogo", preference: "useBusinessLogo", otherwise: true },
  title: { label: "نام فروشگاه", kit: "showTitle", preference: "includeBusinessTitle", otherwise: false },
  phone: { label: "تلفن", kit: "showPhone", preference: "includeBusinessPhone", otherwise: false },
  address: { label: "آدرس", kit: "showAddress", preference: "includeBusinessAddress", otherwise: false },
} as const;

type Flag = keyof StoryBrand;

export const STORY_BRAND_OPTIONS = (Object.keys(FLAGS) as Flag[]).map((value) => ({
  value,
  label: FLAGS[value].label,
}));

/**
 * Holds which details of the shop are shown on the story: at first those of the brand kit or, if it has not loaded, the
 * user's last choices. Stores a change in the brand kit, if the user has the permission, and on the phone, for stories
 * without a loaded brand kit.
 */
export function useStoryBrand() {
  const businessId = useBusinessStore(({ currentBusinessId }) => currentBusinessId);
  const { unknown, can } = usePermissions();
  const canManage = unknown || can("studio.manage");
  const kit = useStudioBrandKit();
  const update = useUpdateStudioBrandKit();
  const hydration = useStudioDraftHydration();
  const stored = useStudioDraftStore(({ socialPreferences }) =>
    businessId ? socialPreferences[businessId] : undefined,
  );
  const [override, setOverride] = useState<StoryBrand | null>(null);

  const read = (flag: Flag) => {
    const { kit: field, preference, otherwise } = FLAGS[flag];
    return kit.data?.[field] ?? stored?.[preference] ?? otherwise;
  };
  const brand = override ?? {
    logo: read("logo"),
    title: read("title"),
    phone: read("phone"),
    address: read("address"),
  };

  useEffect(() => {
    // Wait until the stored preferences have been read, or their other fields would be overwritten.
    if (!override || !businessId || hydration !== "ready") return;
    const { socialPreferences, saveSocialPreferences } = useStudioDraftStore.getState();
    saveSocialPreferences(businessId, {
      logo: socialPreferences[businessId]?.logo ?? null,
      additionalPromptOpen: socialPreferences[businessId]?.additionalPromptOpen ?? false,
      useBusinessLogo: override.logo,
      includeBusinessTitle: override.title,
      includeBusinessPhone: override.phone,
      includeBusinessAddress: override.address,
    });
  }, [override, businessId, hydration]);

  return {
    brand,
    canManage,
    logoAssetId: kit.data ? null : (stored?.logo?.id ?? null),
    isLoading: kit.isLoading || hydration === "loading",
    toggle(flag: Flag, isOn: boolean) {
      setOverride({ ...brand, [flag]: isOn });
      if (canManage) update.mutate({ [FLAGS[flag].kit]: isOn });
    },
  };
}
