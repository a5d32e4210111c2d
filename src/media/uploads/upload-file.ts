import { getUserFacingErrorMessage, NetworkRequestError } from "@/core/errors";
import { getStoredToken } from "@/core/http/authorized-fetch";
import { readReply } from "@/core/http/reply";
import { uploadFileTo } from "@/core/http/upload-file";
import { logError } from "@/core/log";
import type { AssetInfo } from "@/domain/assistant/asset";
import { readAsset, UPLOAD_FAILED } from "./asset-info";
import { useAssetStore } from "./asset-store";

/** The upload failed because of the connection, so it can be retried. */
export class UploadConnectionError extends Error {
  readonly reason: "timeout" | "network";

  constructor(message: string, reason: "timeout" | "network" = "network") {
    super(message);
    this.name = "UploadConnectionError";
    this.reason = reason;
  }
}

export class UploadCancelledError extends Error {
  constructor() {
    super("upload cancelled");
    this.name = "UploadCancelledError";
  }
}

export type UploadPurpose = "chat" | "product" | "logo" | "other";

type LocalUpload = { uri: string; name: string; mimeType?: string };

type UploadFileOptions = {
  signal?: AbortSignal;
  /** By default, the upload times out only after a long time without progress or a response. */
  timeoutMs?: number;
  /** Called with the fraction that has been sent, from 0 to 1. */
  onProgress?: (sent: number) => void;
  fields?: Record<string, string>;
  /** Leaves it to the caller to mark the draft as failed, because the caller may retry. */
  deferFailure?: boolean;
};

/** Uploads a file. If there is a draft with this id, its status and progress are updated. */
export async function uploadFile(
  key: string,
  id: string,
  { uri, name, mimeType }: LocalUpload,
  purpose: UploadPurpose = "other",
  { signal, timeoutMs = 0, onProgress, fields, deferFailure = false }: UploadFileOptions = {},
): Promise<AssetInfo> {
  const { updateStatus, updateProgress, setAssetInfo } = useAssetStore.getState();
  try {
    if (!(await getStoredToken().catch(() => null))) throw new Error("احراز هویت لازم است");
    updateStatus(key, id, "uploading");
    const result = await uploadFileTo(
      "/v0/assets/upload",
      { uri, name, type: mimeType || "application/octet-stream" },
      { purpose, ...fields },
      {
        timeoutMs,
        signal,
        onProgress: (sent) => {
          updateProgress(key, id, Math.round(sent * 100));
          onProgress?.(sent);
        },
      },
    );
    const { payload: assetInfo } = readReply(result, UPLOAD_FAILED, readAsset(name));
    setAssetInfo(key, id, assetInfo);
    return assetInfo;
  } catch (cause) {
    const { error, text } = describe(cause, signal?.aborted ?? false);
    logError("[Upload]", error);
    if (!deferFailure) updateStatus(key, id, "error", text);
    throw error;
  }
}

function describe(cause: unknown, isCancelled: boolean): { error: Error; text: string } {
  if (isCancelled || (cause instanceof Error && cause.name === "AbortError")) {
    return { error: new UploadCancelledError(), text: "لغو شد" };
  }
  const failure = cause instanceof Error ? cause.cause : undefined;
  if (failure instanceof NetworkRequestError) {
    const isTimeout = failure.kind === "timeout";
    const text = isTimeout ? "پاسخ سرور بیش از حد طول کشید" : "خطا در اتصال به سرور";
    return { error: new UploadConnectionError(text, isTimeout ? "timeout" : "network"), text };
  }
  const text = getUserFacingErrorMessage(cause, UPLOAD_FAILED);
  return { error: new Error(text), text };
}
