import { useRef, useState } from "react";
import { AttemptKey } from "@/core/attempt-key";
import { getUserFacingErrorMessage } from "@/core/errors";
import type { StudioRun, StudioRunInput } from "@/domain/studio/run";
import { useCreateStudioRun } from "../../runs/actions";
import { useStudioRun } from "../../runs/api";
import { rememberReplacement } from "../../runs/replaced-runs";
import { type FlowRunPhase, isEditFailed, phaseOfRun, runFailureText } from "./flow-run-view";

/** Holds the run of a flow and polls it until it has ended. `start` creates a new run, with one request at a time. */
export function useStudioFlowRun(launchRunId: number | null) {
  const [runId, setRunId] = useState(launchRunId);
  const [orderKey] = useState(() => new AttemptKey());
  const isSending = useRef(false);
  /** Id of the failed run that the next run replaces. Kept until a request succeeds, which may take several tries. */
  const failedId = useRef<number | null>(null);
  const create = useCreateStudioRun({ announceStart: false });
  const query = useStudioRun(runId, runId !== null);
  const run = runId !== null && query.data?.id === runId ? query.data : null;

  const phase = ((): FlowRunPhase => {
    if (create.isPending) return "submitting";
    if (run) return phaseOfRun(run);
    // The query keeps polling after a failed request. In the meantime, show the error instead of the loading state.
    if (runId !== null) return query.isFetchedAfterMount ? "FAILED" : "loading";
    return create.isError ? "FAILED" : "idle";
  })();

  const errorMessage = (() => {
    if (phase !== "FAILED") return null;
    if (run) return runFailureText(run);
    if (runId !== null) return "دریافت وضعیت ساخت ناموفق بود. دوباره تلاش کنید.";
    return getUserFacingErrorMessage(create.error, "درخواست ساخت ارسال نشد. دوباره تلاش کنید.");
  })();

  return {
    run,
    runId,
    phase,
    errorMessage,
    editFailed: isEditFailed(run),
    /**
     * Returns null if the request failed or another one is in flight. After a failure, `errorMessage` has the reason,
     * unless an earlier finished picture is shown again.
     */
    async start(input: StudioRunInput): Promise<StudioRun | null> {
      if (isSending.current) return null;
      isSending.current = true;
      const finishedId = run && phaseOfRun(run) === "COMPLETED" ? run.id : null;
      if (run && phaseOfRun(run) === "FAILED") failedId.current = run.id;
      setRunId(null);
      try {
        const started = await create.mutateAsync({ ...input, idempotencyKey: orderKey.of(input) });
        orderKey.done();
        if (failedId.current !== null) rememberReplacement(failedId.current, started.id);
        failedId.current = null;
        setRunId(started.id);
        return started;
      } catch {
        // Show the earlier finished picture again, if there is one.
        setRunId(finishedId);
        return null;
      } finally {
        isSending.current = false;
      }
    },
    /** Refetches a run that could not be loaded. */
    reload: () => void query.refetch(),
    reset() {
      create.reset();
      failedId.current = null;
      setRunId(null);
    },
  };
}

export type StudioFlowRun = ReturnType<typeof useStudioFlowRun>;
