import { useEffect, useState } from "react";
import { APP_BUILD_NUMBER, APP_VERSION } from "@/core/app-version";
import { applicationModule, updatesModule } from "@/core/reports/native-modules";
import { formatElapsedSince, formatReleaseDateTime } from "@/ui/calendar/jalali-date";

const REFRESH_MS = 60_000;

/** The running release of the app, and when it was published. */
export function useAppRelease() {
  const [releasedAt] = useState(readReleaseDate);
  const [now, setNow] = useState(() => new Date());
  useEffect(() => {
    const timer = setInterval(() => setNow(new Date()), REFRESH_MS);
    return () => clearInterval(timer);
  }, []);
  return {
    version: APP_VERSION,
    // Expo's build service counts the builds itself, so the app's configuration does not contain the current number.
    buildNumber: applicationModule()?.nativeBuildVersion ?? APP_BUILD_NUMBER,
    releasedAt,
    releaseDateTime: releasedAt ? formatReleaseDateTime(releasedAt) : "",
    elapsedSinceRelease: releasedAt ? formatElapsedSince(releasedAt, now) : "",
  };
}

function readReleaseDate(): Date | null {
  const createdAt = updatesModule()?.createdAt;
  return createdAt && !Number.isNaN(createdAt.getTime()) ? createdAt : null;
}
