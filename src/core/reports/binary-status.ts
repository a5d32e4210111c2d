import { asRecord } from "../errors";

/** Whether the installed build is outdated. The user can dismiss `nudge`, but not `blocked`. */
export type BinaryStatus = {
  nudge: { downloadUrl: string; releaseNote?: string } | null;
  blocked: { downloadUrl?: string } | null;
};

export const EMPTY_BINARY_STATUS: BinaryStatus = { nudge: null, blocked: null };

/** `installed` is the build number of this installation, `payload` the server's reply about the latest builds. */
export function statusFromPayload(payload: unknown, installed: unknown): BinaryStatus {
  const { minSupportedBuildNumber, latestBuildNumber, apkUrl, releaseNote } = asRecord(payload) ?? {};
  const downloadUrl = readText(apkUrl);
  // An unknown build number is NaN: comparisons with it are always false.
  const build = readBuildNumber(installed);
  if (build < readBuildNumber(minSupportedBuildNumber)) return { nudge: null, blocked: { downloadUrl } };
  if (build < readBuildNumber(latestBuildNumber) && downloadUrl) {
    return { nudge: { downloadUrl, releaseNote: readText(releaseNote) }, blocked: null };
  }
  return EMPTY_BINARY_STATUS;
}

/** Whether a downloaded update is new and marked as critical in its manifest. Always false for a rollback. */
export function isCriticalUpdate(downloaded: { type: string; manifest?: unknown } | undefined): boolean {
  const extra = asRecord(asRecord(downloaded?.manifest)?.extra);
  return downloaded?.type === "new" && asRecord(extra?.parmel)?.critical === true;
}

function readBuildNumber(value: unknown): number {
  return typeof value === "string" || (typeof value === "number" && value !== 0)
    ? Number.parseInt(String(value), 10)
    : Number.NaN;
}

function readText(value: unknown): string | undefined {
  return typeof value === "string" && value ? value : undefined;
}
