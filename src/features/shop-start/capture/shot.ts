type ShotStatus = "preparing" | "waiting" | "uploading" | "sending" | "sent" | "failed";

/** A photo of a shelf and the state of its upload. */
export type Shot = {
  key: string;
  uri: string;
  mimeType: string;
  status: ShotStatus;
  /** The uploaded fraction, from 0 to 1 in steps of 0.1. */
  progress: number;
  /** Set once the photo is uploaded, so that a retry does not upload it again. */
  assetId: string | null;
  sentTo: string | null;
  error: string | null;
  /** The photo failed because the server rejected a request. Tapping the photo then removes it instead of retrying. */
  refused: boolean;
};

export type ShotCounts = { inFlight: number; failed: number; sent: number };

export const isInFlight = ({ status }: Shot) => status !== "sent" && status !== "failed";

export function countShots(shots: Shot[]): ShotCounts {
  const inFlight = shots.filter(isInFlight).length;
  const failed = shots.filter(({ status }) => status === "failed").length;
  return { inFlight, failed, sent: shots.length - inFlight - failed };
}
