import { useRef, useState } from "react";
import { AttemptKey } from "@/core/attempt-key";
import { getUserFacingErrorMessage } from "@/core/errors";
import type { StudioRun, StudioRunInput } from "@/domain/studio/run";
import { useCreateStudioRun } from "../../runs/actions";
import { useStudioRun } from "../../runs/api";
import { rememberMadeAgain } from "../../runs/made-again";
import { type FlowRunPhase, isEditFailed, phaseOfRun, runFailureText } from "./flow-run-view";

/** The one run of a flow: ordered once, then followed until it has ended. */
export function useStudioFlowRun(launchRunId: number | null) {
  const [runId, setRunId] = useState(launchRunId);
  const [orderKey] = useState(() => new AttemptKey());
  const isSending = useRef(false);
  /** Whose place the next run takes, also when the first order for it has no answer. */
  const failedId = useRef<number | null>(null);
  const create = useCreateStudioRun({ announceStart: false });
  const query = useStudioRun(runId, runId !== null);
  const run = runId !== null && query.data?.id === runId ? query.data : null;

  const phase = ((): FlowRunPhase => {
    if (create.isPending) return "submitting";
    if (run) return phaseOfRun(run);
    // The query goes on asking after a failure, which is no reason to hide it again.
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
    /** Null when nothing was ordered; `phase` and `errorMessage` then tell why. */
    async start(input: StudioRunInput): Promise<StudioRun | null> {
      if (isSending.current) return null;
      isSending.current = true;
      const finishedId = run && phaseOfRun(run) === "COMPLETED" ? run.id : null;
      if (run && phaseOfRun(run) === "FAILED") failedId.current = run.id;
      setRunId(null);
      try {
        const started = await create.mutateAsync({ ...input, idempotencyKey: orderKey.of(input) });
        orderKey.done();
        if (failedId.current !== null) rememberMadeAgain(failedId.current, started.id);
        failedId.current = null;
        setRunId(started.id);
        return started;
      } catch {
        // The picture that is there already stays in front.
        setRunId(finishedId);
        return null;
      } finally {
        isSending.current = false;
      }
    },
    /** Asks again for a run that could not be read. */
    reload: () => void query.refetch(),
    reset() {
      create.reset();
      failedId.current = null;
      setRunId(null);
    },
  };
}

export type StudioFlowRun = ReturnType<typeof useStudioFlowRun>;
