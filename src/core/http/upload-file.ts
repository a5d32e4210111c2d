import { Platform } from "react-native";
import { type NetworkFailureKind, NetworkRequestError } from "../errors";
import { type ApiResult, asResult, noReply } from "./api";
import { getAuthHeaders } from "./authorized-fetch";
import { parseJson } from "./fetch-reply";
import { appendFile, type LocalFile } from "./file-part";
import { API_URL } from "./server-address";

export type UploadOptions = {
  timeoutMs: number;
  signal?: AbortSignal;
  /** Called with the part that has gone, from 0 to 1. */
  onProgress?: (sent: number) => void;
  /** Runs when the session has been read and nothing has left yet: throws when the upload is no longer wanted. */
  beforeSend?: () => void;
};

/** A line from which nothing was heard for so long is dead. */
const SILENCE_MS = 180_000;

/**
 * Sends a file to the business's files; the result is read like that of any request, and only a cancellation throws.
 * This is the platform's older request interface, the only one that tells how much has gone.
 */
export async function uploadFileTo(
  path: string,
  file: LocalFile,
  fields: Record<string, string>,
  { timeoutMs, signal, onProgress, beforeSend }: UploadOptions,
): Promise<ApiResult<unknown>> {
  const form = new FormData();
  if (Platform.OS === "web") await appendFile(form, "file", file);
  // Here the phone reads the file itself, by its address.
  else form.append("file", file as unknown as Blob);
  for (const [name, value] of Object.entries(fields)) form.append(name, value);
  const headers = await getAuthHeaders();
  beforeSend?.();

  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    const abort = () => request.abort();
    const fail = (kind: NetworkFailureKind) => () => resolve(noReply(new NetworkRequestError(kind)));
    let silence: ReturnType<typeof setTimeout> | undefined;
    const watch = () => {
      clearTimeout(silence);
      silence = setTimeout(() => {
        // In this order: an abort by itself counts as the user's own.
        fail("timeout")();
        abort();
      }, SILENCE_MS);
    };
    request.open("POST", `${API_URL}${path}`);
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
    request.timeout = timeoutMs;
    request.upload.onprogress = ({ lengthComputable, loaded, total }) => {
      watch();
      if (lengthComputable && total > 0) onProgress?.(Math.min(1, loaded / total));
    };
    request.onload = () => {
      const { status, responseText } = request;
      resolve(asResult({ ok: status >= 200 && status < 300, status, body: parseJson(responseText) }));
    };
    request.onerror = fail("offline");
    request.ontimeout = fail("timeout");
    request.onabort = () =>
      reject(Object.assign(new Error("The upload was cancelled"), { name: "AbortError" }));
    request.onloadend = () => {
      clearTimeout(silence);
      signal?.removeEventListener("abort", abort);
    };
    signal?.addEventListener("abort", abort);
    watch();
    request.send(form);
    if (signal?.aborted) abort();
  });
}
