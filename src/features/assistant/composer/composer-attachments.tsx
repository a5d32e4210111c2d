import { type ReactNode, useState } from "react";
import type { DraftAsset } from "@/media/uploads/asset-store";
import { AttachmentTile } from "./attachment-tile";
import { MediaPreviewModal } from "./media-preview-modal";
import { RightToLeftRow } from "./right-to-left-row";

type ComposerAttachmentsProps = {
  assets: DraftAsset[];
  onRemove: (id: string) => void;
  onRetry: (id: string) => void;
  trailing?: ReactNode;
};

export function ComposerAttachments({ assets, onRemove, onRetry, trailing }: ComposerAttachmentsProps) {
  const [previewed, setPreviewed] = useState<DraftAsset | null>(null);
  if (assets.length === 0 && !trailing) return null;
  return (
    <>
      <RightToLeftRow>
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
      </RightToLeftRow>
      <MediaPreviewModal
        visible={previewed !== null}
        mediaUrl={previewed?.uri ?? ""}
        mediaType="image"
        onClose={() => setPreviewed(null)}
      />
    </>
  );
}
