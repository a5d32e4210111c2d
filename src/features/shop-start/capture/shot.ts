type ShotStatus = "preparing" | "waiting" | "uploading" | "sending" | "sent" | "failed";

/** A photo of a shelf on its way to the server. */
export type Shot = {
  key: string;
  uri: string;
  mimeType: string;
  status: ShotStatus;
  /** Of the upload, from 0 to 1 in tenths. */
  progress: number;
  /** Once uploaded, another attempt begins after the upload. */
  assetId: string | null;
  sentTo: string | null;
  error: string | null;
  /** Sending it again would fail again. */
  refused: boolean;
};

export type ShotCounts = { inFlight: number; failed: number; sent: number };

export const isInFlight = ({ status }: Shot) => status !== "sent" && status !== "failed";

export function countShots(shots: Shot[]): ShotCounts {
  const inFlight = shots.filter(isInFlight).length;
  const failed = shots.filter(({ status }) => status === "failed").length;
  return { inFlight, failed, sent: shots.length - inFlight - failed };
}
