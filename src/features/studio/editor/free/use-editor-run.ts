import { useEffect, useRef, useState } from "react";
import { isStudioRunLive } from "@/domain/studio/run";
import { phaseOfRun, runFailureText } from "../../flows/engine/flow-run-view";
import { useStudioRun } from "../../runs/api";
import { useStudioLeaveNotice } from "../../runs/use-studio-leave-notice";

export type StageView = "original" | "output";

/** Loads the run, and stores which of its pictures the canvas shows: the original or the finished one. */
export function useEditorRun(runId: number | null) {
  const query = useStudioRun(runId);
  const run = query.data?.id === runId ? query.data : null;
  useStudioLeaveNotice(run);
  const outputUrl = run?.latestOutputAsset?.url ?? null;

  const [stageView, setStageView] = useState<StageView>("original");
  const shownFor = useRef<string | null>(null);
  useEffect(() => {
    // Show a new result automatically, but only once, because the user may switch back to the original.
    if (!outputUrl || shownFor.current === outputUrl) return;
    shownFor.current = outputUrl;
    setStageView("output");
  }, [outputUrl]);

  const isUnreadable = query.isError && !run;
  return {
    run,
    isLive: runId !== null && !isUnreadable && (!run || isStudioRunLive(run.status)),
    output: run?.latestOutputAsset ?? null,
    stageView: outputUrl ? stageView : "original",
    setStageView,
    isUnreadable,
    reload: () => void query.refetch(),
    failure: isUnreadable
      ? "دریافت وضعیت ساخت ناموفق بود. دوباره تلاش کنید."
      : run && phaseOfRun(run) === "FAILED"
        ? runFailureText(run)
        : null,
  };
}
