import { openBrowserAsync, WebBrowserPresentationStyle } from "expo-web-browser";
import { useRef, useState } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import type { GalleryDesign } from "@/domain/assistant/block-props";
import { haptic } from "@/ui/haptic";
import { goalChatApi } from "../../goals/api";
import { sitePreviewUrl, standaloneSitePreview } from "../preview/site-preview-target";
import { PREVIEW_FAILED } from "../preview/use-site-preview";

/** `open` previews the whole site with a given design, in an in-app browser tab. */
export function useFullSite(chatId: number, pageId: number | undefined) {
  const [isOpening, setIsOpening] = useState(false);
  const [error, setError] = useState<string | null>(null);
  // A ref, because a second tap can arrive before the next render disables the card.
  const isRunning = useRef(false);
  const target = pageId && pageId > 0 ? standaloneSitePreview() : null;

  const open = async ({ layoutRef }: GalleryDesign) => {
    if (!target || !pageId || isRunning.current) return;
    isRunning.current = true;
    haptic.impact();
    setIsOpening(true);
    setError(null);
    try {
      const { parentOrigin } = target;
      const { ticket } = await goalChatApi.previewTicket(chatId, { layoutRef, pageId, parentOrigin });
      const url = sitePreviewUrl(target, ticket);
      if (!url) throw new Error("The preview ticket has an unknown form");
      await openBrowserAsync(url, { presentationStyle: WebBrowserPresentationStyle.PAGE_SHEET });
    } catch (failure) {
      haptic.error();
      setError(getUserFacingErrorMessage(failure, PREVIEW_FAILED));
    } finally {
      isRunning.current = false;
      setIsOpening(false);
    }
  };

  return { canOpen: target !== null, isOpening, error, open, clearError: () => setError(null) };
}
