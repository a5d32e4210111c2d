/** The state of a voice message's transcript. NATIVE: there is none, as the assistant listens to the recording. */
export const VoiceStatus = {
  PENDING: "PENDING",
  NATIVE: "NATIVE",
  TRANSCRIBED: "TRANSCRIBED",
  FAILED: "FAILED",
} as const;
export type VoiceStatus = (typeof VoiceStatus)[keyof typeof VoiceStatus];

export type VoiceRecord = {
  id: number;
  assetId: string;
  userId: number;
  adminId?: number;
  businessId?: string;
  transcribedText: string | null;
  languageCode: string | null;
  /** In seconds. */
  duration: number | null;
  status: VoiceStatus;
  createdAt: string;
  updatedAt: string;
  /** Loudness values from 0 to 100. The response to an upload may lack them. */
  waveform?: number[] | null;
};

/** The server's record of an uploaded file. */
export type AssetInfo = {
  id: string;
  assetId: string;
  name: string;
  filename: string;
  objectAddress: string;
  url?: string;
  size: number;
  type: string;
  thumbnails?: string[];
  thumbnailUrls?: string[];
  width: number | null;
  height: number | null;
  userId: number;
  voice: VoiceRecord | null;
};

export type MessageAsset = Omit<AssetInfo, "assetId" | "voice"> & {
  assetId?: string;
  voice?: VoiceRecord | null;
  createdAt?: string;
  updatedAt?: string;
};

/** The fields of a file that its preview needs. */
export type AssetPreview = Pick<
  MessageAsset,
  "id" | "name" | "objectAddress" | "url" | "type" | "thumbnailUrls" | "size" | "width" | "height"
> & { thumbnails: string[] };
