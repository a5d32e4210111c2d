import { useEffect, useRef } from "react";
import { enterableSandboxOf, liveBusinessIdOf } from "@/domain/sandbox/businesses";
import { SANDBOX_COPY } from "@/domain/sandbox/sandbox-copy";
import {
  isFirstSandboxBuild,
  isSandboxBuildFailed,
  isSandboxJobRunning,
  type SandboxJob,
} from "@/domain/sandbox/sandbox-model";
import { sandboxDomain } from "@/domain/sandbox/site-address";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { useSandboxStatus } from "../api";
import { useSandboxSwitch } from "../use-sandbox-switch";

/**
 * The state of the shop and its practice copy, from the server's status. If the status has not loaded, or names no
 * practice copy, the business record is used instead.
 */
export function useSandboxOverview() {
  const move = useSandboxSwitch();
  const { current, isSandbox } = move;
  const { data: status, isPending } = useSandboxStatus();
  const known = isSandbox ? current : enterableSandboxOf(current);
  const job = status?.job ?? null;
  const isBuilding = job?.kind === "sandbox_build" && isSandboxJobRunning(job);
  const firstBuild = isFirstSandboxBuild(job) ? job : null;
  const runningBuild = isBuilding ? firstBuild : null;
  const failedBuild = isSandboxBuildFailed(job) ? firstBuild : null;
  useReadyNotice(runningBuild, failedBuild);
  return {
    ...move,
    sandbox: status?.sandbox ?? (known && { ...known, domain: sandboxDomain(known.slug) }),
    isLoading: isPending,
    liveBusinessId: status?.liveBusiness.id ?? liveBusinessIdOf(current) ?? current?.id ?? null,
    liveName: status?.liveBusiness.name ?? current?.sandboxOf?.name ?? current?.name ?? "",
    isBuilding,
    runningBuild,
    failedBuild,
  };
}

/** Shows a toast when the first build of the practice copy has succeeded, if this screen showed it running. */
function useReadyNotice(running: SandboxJob | null, failed: SandboxJob | null) {
  const hasSeenBuild = useRef(false);
  useEffect(() => {
    const isOver = hasSeenBuild.current && !running;
    hasSeenBuild.current = running !== null;
    if (!isOver || failed) return;
    haptic.success();
    Toast.show({ type: "success", text1: SANDBOX_COPY.ready });
  }, [running, failed]);
}
