import { useRouter } from "expo-router";
import { haptic, withImpact } from "@/ui/haptic";
import { useStudioRecentRuns } from "./api";
import { studioRunHref } from "./run-view";
import { StudioRecentRunsRow } from "./studio-recent-runs-row";

/** The latest pictures on the home tab, for those whose work is to make them. */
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
