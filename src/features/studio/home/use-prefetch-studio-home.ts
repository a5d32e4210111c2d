import { useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { useCan } from "@/core/access/permission-checks";
import { useBusinessStore } from "@/core/session/business-store";
import { studioSocialPresetsQueryOptions } from "../samples/social-presets";

/** Prefetches the samples for stories and posts. Call it on a screen that users see before they open the studio. */
export function usePrefetchStudioHome() {
  const client = useQueryClient();
  const businessId = useBusinessStore(({ currentBusinessId }) => currentBusinessId);
  const mayView = useCan("studio.view");
  useEffect(() => {
    if (!businessId || !mayView) return;
    void client
      .prefetchQuery(studioSocialPresetsQueryOptions("STORY"))
      .then(() => client.prefetchQuery(studioSocialPresetsQueryOptions("POST")));
  }, [businessId, mayView, client]);
}
