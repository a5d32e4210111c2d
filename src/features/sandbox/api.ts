import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { useEffect, useRef } from "react";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { nullable, record, text } from "@/core/http/shape";
import { queryClient } from "@/core/query-client";
import { useBusinessId } from "@/core/session/business-store";
import {
  isSandboxJobRunning,
  SANDBOX_BUILD_POLL_MS,
  type SandboxJob,
  type SandboxSource,
} from "@/domain/sandbox/sandbox-model";
import { reloadBusinesses } from "./reload-businesses";

export type SandboxStatus = {
  /** The live business's practice copy. Also set while that copy is the current business. */
  sandbox?: { id: string; slug: string; domain: string } | null;
  liveBusiness: { id: string; name: string };
  job: SandboxJob | null;
};
export type SandboxReset = { mode: "full"; source: SandboxSource } | { mode: "documents" };

const readStatus = record<SandboxStatus>({
  liveBusiness: record<SandboxStatus["liveBusiness"]>({ id: text }),
  job: nullable(record<SandboxJob>()),
});

export const sandboxKeys = {
  all: ["sandbox"] as const,
  status: (businessId: string | null) => ["sandbox", "status", businessId] as const,
};

export function useSandboxStatus({ enabled = true }: { enabled?: boolean } = {}) {
  const businessId = useBusinessId();
  const query = useQuery({
    queryKey: sandboxKeys.status(businessId),
    queryFn: async (): Promise<SandboxStatus> => {
      return readReply(await api.v0.sandbox.get(), "وضعیت تمرین خوانده نشد", readStatus).payload;
    },
    enabled: enabled && businessId !== null,
    staleTime: 30_000,
    refetchInterval: ({ state }) => isSandboxJobRunning(state.data?.job) && SANDBOX_BUILD_POLL_MS,
  });
  useReloadAfterJob(isSandboxJobRunning(query.data?.job));
  return query;
}

/** Refetches everything on screen when a job ends, since it may have changed products, documents and the site. */
export function useReloadAfterJob(isRunning: boolean) {
  const client = useQueryClient();
  const wasRunning = useRef(isRunning);
  useEffect(() => {
    if (wasRunning.current && !isRunning) {
      void client.invalidateQueries({ predicate: ({ queryKey }) => queryKey[0] !== sandboxKeys.all[0] });
    }
    wasRunning.current = isRunning;
  }, [client, isRunning]);
}

async function write(path: "reset" | "archive" | null, body: object, fallback: string) {
  const result = await (path ? api.v0.sandbox[path] : api.v0.sandbox).post(body);
  return readReply(result, fallback, nullable(record<{ jobId?: string }>())).payload;
}

async function refetchSandbox() {
  await reloadBusinesses();
  await queryClient.invalidateQueries({ queryKey: sandboxKeys.all });
}

/** Refetches after a failure too: perhaps only the response was lost, or a colleague had already made the change. */
const refetchSandboxAfterFailure = () => refetchSandbox().catch(() => {});

export function useCreateSandbox() {
  return useMutation({
    mutationFn: (source: SandboxSource) => write(null, { source }, "ساختن تمرین انجام نشد"),
    onSuccess: refetchSandbox,
    onError: refetchSandboxAfterFailure,
  });
}

export function useResetSandbox() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (reset: SandboxReset) => write("reset", reset, "بازنشانی تمرین شروع نشد"),
    onSuccess: () => client.invalidateQueries({ queryKey: sandboxKeys.all }),
  });
}

/** After archiving, call `followSandboxChange`: it moves a user who was inside the practice copy to the live shop. */
export function useArchiveSandbox() {
  return useMutation({
    mutationFn: () => write("archive", {}, "خاموش کردن تمرین انجام نشد"),
    onError: refetchSandboxAfterFailure,
  });
}
