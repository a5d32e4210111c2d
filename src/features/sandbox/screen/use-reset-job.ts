import { useEffect, useEffectEvent, useRef, useState } from "react";
import { isRefused } from "@/core/http/reply";
import { isSandboxJobRunning, SANDBOX_BUILD_POLL_MS, watchSandboxJob } from "@/domain/sandbox/sandbox-model";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { type SandboxReset, useResetSandbox, useSandboxStatus } from "../api";

/** Lets the user reset the practice copy and watches the job. Calls `onDone` when the job has ended without failing. */
export function useResetJob(onDone: () => Promise<void>) {
  const [jobId, setJobId] = useState<string | null>(null);
  const [since, setSince] = useState(0);
  const isEnding = useRef(false);
  const request = useResetSandbox();
  const status = useSandboxStatus({ enabled: jobId !== null });
  const { data, dataUpdatedAt, errorUpdatedAt, refetch } = status;
  const watched = { jobId, since, status: data, statusUpdatedAt: dataUpdatedAt };
  const state = watchSandboxJob(watched);
  const job = data?.job?.id === jobId ? data?.job : null;

  // The cached status may still be from before the reset and lack this job. `useSandboxStatus` only polls while the
  // cached status contains a running job, so poll here until the status is up to date.
  const isStale = state === "running" && !job;
  // biome-ignore lint/correctness/useExhaustiveDependencies: each reply schedules the next refetch, even a failed one
  useEffect(() => {
    if (!isStale) return;
    const timer = setTimeout(() => void refetch(), SANDBOX_BUILD_POLL_MS);
    return () => clearTimeout(timer);
  }, [isStale, refetch, dataUpdatedAt, errorUpdatedAt]);

  const { submit: send, isSubmitting } = useSubmitOnce(async (reset: SandboxReset) => {
    haptic.impact();
    setSince(Date.now());
    try {
      // This also waits for a refetch of the status. Otherwise the cached status could be from after the press but
      // before the job was created, and a job that is missing from an up-to-date status counts as done.
      const reply = await request.mutateAsync(reset);
      setJobId(reply?.jobId ?? null);
    } catch (error) {
      haptic.error();
      // Unless the request was rejected, the server may have started a job anyway: look for it in the status.
      const job = isRefused(error) ? null : (await refetch()).data?.job;
      if (!job || !isSandboxJobRunning(job)) return;
      request.reset();
      setJobId(job.id);
    }
  });

  const end = useEffectEvent(async () => {
    if (isEnding.current) return;
    isEnding.current = true;
    haptic.success();
    await onDone();
    setJobId(null);
    isEnding.current = false;
  });
  useEffect(() => {
    if (state === "done") void end();
  }, [state]);

  return {
    state,
    job,
    error: request.error,
    isSending: isSubmitting,
    send: (reset: SandboxReset) => void send(reset),
    forget: () => {
      setJobId(null);
      request.reset();
    },
  };
}
