import { useRouter } from "expo-router";
import { haptic, withImpact } from "@/ui/haptic";
import { useStudioRecentRuns } from "./api";
import { studioRunHref } from "./run-view";
import { StudioRecentRunsRow } from "./studio-recent-runs-row";

/** The recent runs on the home tab. Meant for staff who make pictures, but may not edit products. */
export function StudioWorkRow() {
  const router = useRouter();
  const { runs, activeIds, unseen } = useStudioRecentRuns();
  return (
    <StudioRecentRunsRow
      runs={runs}
      activeIds={activeIds}
      unseen={unseen}
      inset={0}
      onOpen={(run) => {
        haptic.impact();
        router.push(studioRunHref(run));
      }}
      onMore={withImpact(() => router.push("/studio/runs"))}
    />
  );
}
