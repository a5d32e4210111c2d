/*
 * Picks at most one update notice and draws it. The update state, the current path and the user's
 * dismissals go into `chooseUpdateNotice`, and its answer is mapped to the full cover, one of two
 * banners or nothing. A dismissal changes that input, so the next render can bring up the other
 * banner.
 */
import { usePathname } from "expo-router";
import Download from "lucide-react-native/icons/download";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import { useState } from "react";
import { isTransactionalPathname } from "@/core/navigation/pathname";
import { applicationModule, updatesModule } from "@/core/reports/native-modules";
import { useOtaUpdates } from "@/core/reports/updates";
import { openWebLink } from "@/ui/external-link";
import { withImpact, withSelection } from "@/ui/haptic";
import { Banner } from "./banner";
import { UnsupportedBuild } from "./unsupported-build";
import { chooseUpdateNotice } from "./update-notice";

/**
 * Shows update notices on top of any screen. While the user records a sale, a purchase or an inventory document, only
 * the notice about an unsupported build is shown. Renders nothing if the native modules for updates are missing.
 */
export function OtaUpdatesOverlay() {
  // The check is in an outer component because hooks cannot be called conditionally: without the
  // modules, the inner component and its hooks never run.
  return updatesModule() && applicationModule() ? <OtaUpdatesOverlayInner /> : null;
}

function OtaUpdatesOverlayInner() {
  const { restartToApplyUpdate, ...updates } = useOtaUpdates();
  const { binaryBlocked, binaryNudge } = updates;
  const isTransactional = isTransactionalPathname(usePathname());
  // Held in memory only, so a notice that was put off can return after a restart.
  const [dismissed, setDismissed] = useState({ critical: false, nudge: false });

  // Copies the earlier flags, so that dismissing one banner does not bring back the other.
  const dismiss = (banner: keyof typeof dismissed) =>
    withSelection(() => setDismissed((before) => ({ ...before, [banner]: true })));
  const download = (url: string) => () => void openWebLink(url);

  const notice = chooseUpdateNotice({ ...updates, isTransactional, dismissed });
  if (notice === "blocked") {
    // Without an address no handler is passed, and the cover then shows a sentence in place of its
    // button.
    const url = binaryBlocked?.downloadUrl;
    return <UnsupportedBuild onDownload={url ? download(url) : undefined} />;
  }
  if (notice === "critical") {
    return (
      <Banner
        icon={RefreshCw}
        title="به‌روزرسانی مهم آماده است"
        actionLabel="راه‌اندازی مجدد"
        onAction={withImpact(restartToApplyUpdate)}
        onDismiss={dismiss("critical")}
      />
    );
  }
  // The second condition is for the type checker, which cannot tell from the notice that
  // `binaryNudge` is set.
  if (notice === "nudge" && binaryNudge) {
    return (
      <Banner
        icon={Download}
        title="نسخه جدید برنامه منتشر شده است"
        note={binaryNudge.releaseNote}
        actionLabel="دانلود"
        onAction={download(binaryNudge.downloadUrl)}
        onDismiss={dismiss("nudge")}
      />
    );
  }
  return null;
}
