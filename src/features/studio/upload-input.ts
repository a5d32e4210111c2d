/*
 * Uploads one picture for the studio and returns the id and asset that the service gave it. The
 * shop is noted at the start and compared again before sending and after the reply, so a picture
 * cannot end up in a shop the user has switched to. Errors reject the promise; only the hook also
 * shows them as a toast.
 */
import { useMutation } from "@tanstack/react-query";
import { getUserFacingErrorMessage, NetworkRequestError } from "@/core/errors";
import { readReply } from "@/core/http/reply";
import { record, text } from "@/core/http/shape";
import { uploadFileTo } from "@/core/http/upload-file";
import type { StudioAsset } from "@/domain/studio/run";
import { uploadWithRecovery } from "@/media/uploads/upload-with-recovery";
import { Toast } from "@/ui/toast";
import { guardBusiness } from "./requests";

export type StudioUploadInput = {
  uri: string;
  fileName?: string;
  mimeType?: string;
  signal?: AbortSignal;
  /** Called with the percentage sent so far, from 0 to 100, not rounded. */
  onProgress?: (percent: number) => void;
};

export type StudioUploadResult = { assetId: string; asset: StudioAsset; warnings?: string[] };

/**
 * JPEG needs no entry, because it is the fallback for endings not listed here.
 */
const TYPES: Record<string, string> = {
  png: "image/png",
  webp: "image/webp",
  heif: "image/heif",
  avif: "image/avif",
};

function fileOf({ uri, fileName, mimeType }: StudioUploadInput) {
  // In a browser, the URL of a picked file (`data:` or `blob:`) does not contain its name.
  const inAddress = /^(?:data|blob):/i.test(uri)
    ? ""
    : uri
        .slice(uri.lastIndexOf("/") + 1)
        .split("?")[0]
        .trim();
  const extension = /\.(\w+)$/.exec(uri.toLowerCase())?.[1] ?? "";
  return {
    uri,
    name: fileName?.trim() || inAddress || `studio-${Date.now()}.jpg`,
    type: mimeType?.trim() || TYPES[extension] || "image/jpeg",
  };
}

export async function uploadStudioInputImage(input: StudioUploadInput): Promise<StudioUploadResult> {
  // Without a caller's signal, one that never aborts stands in, so the code below needs no check
  // for a missing signal.
  const { signal = new AbortController().signal, onProgress } = input;
  // Has to run before the first `await`, while the current shop is still the one the picture was
  // chosen in.
  const assertSameBusiness = guardBusiness();
  const result = await uploadWithRecovery(
    (one) =>
      uploadFileTo(
        "/v0/assets/studio/upload",
        fileOf(input),
        {},
        {
          timeoutMs: 0,
          signal: one.signal,
          beforeSend: assertSameBusiness,
          // `sent` is a fraction: 0.4 reaches the caller as 40. The recovery helper is only told
          // whether everything has been sent, and a cancelled caller hears nothing more.
          onProgress: (sent) => {
            one.onProgress(sent >= 1);
            if (!signal.aborted) onProgress?.(sent * 100);
          },
        },
      ),
    {
      signal,
      // No automatic retry: a stalled upload is aborted, and the user can try again.
      isRetryable: () => false,
      // A stall surfaces as a network timeout and a cancellation as a plain error, so the two can
      // be told apart.
      stalledError: () => new NetworkRequestError("timeout"),
      cancelledError: () => new Error("The upload was cancelled"),
    },
  );
  const { payload } = readReply(
    result,
    "خطا در آپلود تصویر استودیو",
    record<StudioUploadResult>({ assetId: text }),
  );
  // The shop may have changed while the bytes were under way, and the result must then not be
  // used.
  assertSameBusiness();
  return payload;
}

export function useUploadStudioInput() {
  return useMutation({
    mutationFn: uploadStudioInputImage,
    onError: (error) =>
      Toast.show({
        type: "error",
        text1: "خطا",
        text2: getUserFacingErrorMessage(error, "خطا در آپلود تصویر"),
      }),
  });
}
