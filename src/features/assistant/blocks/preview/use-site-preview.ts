import { useEffect, useMemo, useState } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import type { SitePreviewBlockProps } from "@/domain/assistant/block-props";
import { goalChatApi } from "../../goals/api";
import { sitePreviewPage } from "./site-preview-page";
import { originOf, resolveSitePreview, sitePreviewUrl } from "./site-preview-target";

export type SitePreview =
  | { status: "loading" }
  /** `ready` once the preview itself has answered. */
  | { status: "frame"; html: string; baseUrl: string; origin: string; ready: boolean }
  | { status: "failed"; message: string };

export const PREVIEW_FAILED = "پیش‌نمایش باز نشد. دوباره تلاش کن.";
const LOADING: SitePreview = { status: "loading" };
const FAILED = { status: "failed", message: PREVIEW_FAILED } as const;

/**
 * Loads the preview of a shop's site for the app's web view. Each change to the site or its design needs a new ticket;
 * until that arrives, the old preview stays.
 */
export function useSitePreview(
  chatId: number,
  { layoutRef, pageId, previewBaseUrl, revision }: SitePreviewBlockProps,
) {
  const target = useMemo(() => resolveSitePreview(previewBaseUrl), [previewBaseUrl]);
  const [preview, setPreview] = useState<SitePreview>(LOADING);
  const [attempt, setAttempt] = useState(0);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new revision or a retry needs a new ticket
  useEffect(() => {
    if (!target) return;
    let isCurrent = true;
    const show = (next: SitePreview) => isCurrent && setPreview(next);
    goalChatApi.previewTicket(chatId, { layoutRef, pageId, parentOrigin: target.parentOrigin }).then(
      ({ ticket }) => {
        const previewUrl = sitePreviewUrl(target, ticket);
        if (!previewUrl) return show(FAILED);
        const { origin, parentOrigin } = target;
        const html = sitePreviewPage({ previewUrl, previewOrigin: origin });
        show({ status: "frame", html, baseUrl: parentOrigin, origin, ready: false });
      },
      (error) => show({ ...FAILED, message: getUserFacingErrorMessage(error, PREVIEW_FAILED) }),
    );
    return () => {
      isCurrent = false;
    };
  }, [chatId, layoutRef, pageId, revision, target, attempt]);

  return {
    preview,
    retry: () => {
      setPreview(LOADING);
      setAttempt((count) => count + 1);
    },
    fail: () => setPreview(FAILED),
    takeMessage: (text: string) => setPreview((shown) => afterMessage(shown, text)),
  };
}

/** Returns the preview's new state after a message from the page that embeds it (see `sitePreviewPage`). */
export function afterMessage(shown: SitePreview, text: string): SitePreview {
  if (shown.status !== "frame") return shown;
  const type = typeOf(text);
  if (type === "READY") return { ...shown, ready: true };
  return type === "PREVIEW_ERROR" || type === "TIMEOUT" ? FAILED : shown;
}

function typeOf(text: string): unknown {
  try {
    return JSON.parse(text)?.type;
  } catch {
    return undefined;
  }
}

/** Whether the web view may load a URL: the preview and the page that embeds it, but not links to other sites. */
export function mayLoad(shown: SitePreview, address: string): boolean {
  if (shown.status !== "frame") return false;
  const origin = originOf(address);
  return address === "about:blank" || origin === shown.baseUrl || origin === shown.origin;
}
