import { NETWORK_ERROR_MESSAGE } from "@/core/errors";
import { clearOnSwitch } from "@/core/session/belongings";
import type { AssetInfo } from "@/domain/assistant/asset";
import { type DraftAsset, useAssetStore } from "./asset-store";
import { UploadCancelledError, UploadConnectionError, type UploadPurpose, uploadFile } from "./upload-file";
import { uploadWithRecovery } from "./upload-with-recovery";
import { rememberUploadedAttachment } from "./uploaded-attachments";

type InFlight = { promise: Promise<AssetInfo>; controller: AbortController };

const inFlight = new Map<string, InFlight>();
/** The ids of drafts whose upload failed because of the connection. */
const awaitingConnection = new Set<string>();

export const getAttachmentUpload = (localId: string) => inFlight.get(localId)?.promise;

export const isAwaitingConnection = (localId: string) => awaitingConnection.has(localId);

/**
 * Uploads a file. If the file is already being uploaded, returns the promise of that upload instead. This happens, for
 * example, when a voice message takes over the composer's attachments while they are still uploading.
 */
export function startAttachmentUpload(
  key: string,
  localId: string,
  draft: Pick<DraftAsset, "uri" | "name" | "mimeType">,
  purpose: UploadPurpose = "chat",
): Promise<AssetInfo> {
  const running = inFlight.get(localId);
  if (running) return running.promise;
  const controller = new AbortController();
  awaitingConnection.delete(localId);
  const promise = upload(key, localId, draft, purpose, controller.signal).finally(() => {
    if (inFlight.get(localId)?.controller === controller) inFlight.delete(localId);
  });
  // There must be no `await` before this line, or a second call could upload the same file again.
  inFlight.set(localId, { promise, controller });
  return promise;
}

export function cancelAttachmentUpload(localId: string) {
  awaitingConnection.delete(localId);
  const running = inFlight.get(localId);
  inFlight.delete(localId);
  running?.controller.abort();
}

// Cancel all uploads, because a retry would upload the file to the business that the user has switched to.
clearOnSwitch("business", () => {
  for (const localId of inFlight.keys()) cancelAttachmentUpload(localId);
});

async function upload(
  key: string,
  localId: string,
  { uri, name, mimeType }: Pick<DraftAsset, "uri" | "name" | "mimeType">,
  purpose: UploadPurpose,
  signal: AbortSignal,
): Promise<AssetInfo> {
  const { updateProgress, updateStatus } = useAssetStore.getState();
  try {
    const assetInfo = await uploadWithRecovery(
      (one) =>
        uploadFile(key, localId, { uri, name, mimeType }, purpose, {
          signal: one.signal,
          onProgress: (sent) => one.onProgress(sent >= 1),
          deferFailure: true,
        }),
      {
        signal,
        isRetryable: (error) => error instanceof UploadConnectionError,
        stalledError: () => new UploadConnectionError(NETWORK_ERROR_MESSAGE),
        cancelledError: () => new UploadCancelledError(),
        onRetry: () => updateProgress(key, localId, 0),
      },
    );
    rememberUploadedAttachment(uri, assetInfo);
    return assetInfo;
  } catch (error) {
    if (error instanceof UploadConnectionError) awaitingConnection.add(localId);
    const text = error instanceof UploadCancelledError ? "لغو شد" : (error as Error).message;
    updateStatus(key, localId, "error", text);
    throw error;
  }
}
