import type { SitePreviewBlockProps } from "@/domain/assistant/block-props";
import { OptionalWebView } from "./optional-web-view";
import { resolveSitePreview } from "./site-preview-target";

type Previewed = Pick<SitePreviewBlockProps, "pageId" | "previewBaseUrl">;

/** Whether the site can be shown inside the app. */
export const canOpenPreview = ({ pageId, previewBaseUrl }: Previewed): boolean =>
  OptionalWebView !== null && pageId > 0 && resolveSitePreview(previewBaseUrl) !== null;
