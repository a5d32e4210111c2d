/*
 * Shows the attached files as a sideways-scrolling row of tiles, followed by the `trailing`
 * content, and opens a tile's picture in a full-screen preview.
 */
import { type ReactNode, useState } from "react";
import type { DraftAsset } from "@/media/uploads/asset-store";
import { SideScroll } from "@/ui/side-scroll";
import { AttachmentTile } from "./attachment-tile";
import { MediaPreviewModal } from "./media-preview-modal";

type ComposerAttachmentsProps = {
  assets: DraftAsset[];
  onRemove: (id: string) => void;
  onRetry: (id: string) => void;
  trailing?: ReactNode;
};

export function ComposerAttachments({ assets, onRemove, onRetry, trailing }: ComposerAttachmentsProps) {
  // Keeps the draft itself, not its id, so the preview does not have to look it up in `assets`
  // again.
  const [previewed, setPreviewed] = useState<DraftAsset | null>(null);
  // Has to stay below `useState`, because hooks must run in the same order on each render.
  if (assets.length === 0 && !trailing) return null;
  return (
    <>
      <SideScroll gap={8} roomAbove={8}>
        {assets.map((asset) => (
          <AttachmentTile
            key={asset.id}
            asset={asset}
            onRemove={() => onRemove(asset.id)}
            onRetry={() => onRetry(asset.id)}
            onPreview={() => setPreviewed(asset)}
          />
        ))}
        {trailing}
      </SideScroll>
      <MediaPreviewModal
        visible={previewed !== null}
        mediaUrl={previewed?.uri ?? ""}
        mediaType="image"
        onClose={() => setPreviewed(null)}
      />
    </>
  );
}
