import type { AssetInfo } from "@/domain/assistant/asset";
import { NATIVE_VOICE_PLACEHOLDER, withScannedBarcodes } from "@/domain/assistant/message-content";
import type { DraftAsset } from "@/media/uploads/asset-store";

export type VoiceSendAttachment = Pick<DraftAsset, "uri" | "name" | "mimeType" | "size" | "assetInfo"> & {
  /** The attachment's id in the composer. */
  localId: string;
};

/** A finished recording, with the attachments and scanned barcodes from the composer. */
export type VoiceSendInput = {
  /** Null for a chat that does not exist yet. */
  chatId: number | null;
  uri: string;
  fileName: string;
  mimeType: string;
  durationMs: number;
  waveform: number[];
  attachments?: VoiceSendAttachment[];
  /** In the order in which they were scanned. */
  barcodes?: string[];
};

/** A voice message that is being sent. Once all its files are uploaded, it is sent like a typed message. */
export type VoiceSend = Required<VoiceSendInput> & {
  id: string;
  createdAt: string;
  status: "uploading" | "ready" | "sending" | "sent" | "failed";
  /** The upload takes longer than usual. */
  slow: boolean;
  error?: string;
  failedStep?: "upload" | "send";
  /** Sending failed, probably because of the connection. It is retried automatically once the server responds again. */
  awaitingConnection?: boolean;
  assetId?: string;
  transcript?: string;
  /** The assistant listens to the recording itself, so there is no transcript. */
  isNative?: boolean;
};

const assetIdOf = (assetInfo: AssetInfo | undefined) => assetInfo?.assetId || assetInfo?.id;

export const attachmentAssetId = ({ assetInfo }: VoiceSendAttachment) => assetIdOf(assetInfo);

export const toVoiceSendAttachment = (draft: DraftAsset): VoiceSendAttachment => ({
  localId: draft.id,
  uri: draft.uri,
  name: draft.name,
  mimeType: draft.mimeType,
  size: draft.size,
  assetInfo: draft.status === "uploaded" ? draft.assetInfo : undefined,
});

export const voiceSendContent = ({ isNative, transcript = "", barcodes }: VoiceSend): string =>
  withScannedBarcodes(isNative ? NATIVE_VOICE_PLACEHOLDER : transcript, barcodes);

/** The recording's id comes first. */
export const voiceSendAssetIds = ({ assetId, attachments }: VoiceSend): string[] =>
  [assetId, ...attachments.map(attachmentAssetId)].filter((id): id is string => Boolean(id));
