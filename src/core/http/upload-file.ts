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
  /** Called with the fraction that has been sent, from 0 to 1. */
  onProgress?: (sent: number) => void;
  /** Called after the session token is read, just before sending. Must throw if the upload is no longer wanted. */
  beforeSend?: () => void;
};

/** After this long without upload progress or a reply, the connection counts as dead. */
const SILENCE_MS = 180_000;

/**
 * Uploads a file. Returns a failure as a result, as `api` does, and throws only if the upload is cancelled. Uses
 * `XMLHttpRequest`, since `fetch` does not report upload progress.
 */
export async function uploadFileTo(
  path: string,
  file: LocalFile,
  fields: Record<string, string>,
  { timeoutMs, signal, onProgress, beforeSend }: UploadOptions,
): Promise<ApiResult<unknown>> {
  const form = new FormData();
  if (Platform.OS === "web") await appendFile(form, "file", file);
  // On a phone, `XMLHttpRequest` reads the file itself, from its `uri`.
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
        // Report the timeout before aborting, otherwise `onabort` would report a cancellation by the user.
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
