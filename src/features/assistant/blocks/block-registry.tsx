import type { ComponentType } from "react";
import type { SitePreviewBlockProps } from "@/domain/assistant/block-props";
import type { ChatBlock } from "@/domain/assistant/chat-block";
import { type ChatBlockKind, canRenderChatBlock } from "@/domain/assistant/goals";
import { ChoiceBlock } from "./choice/choice-block";
import { DesignGalleryBlock } from "./designs/design-gallery-block";
import { FinishBlock } from "./finish/finish-block";
import { FormBlock } from "./form/form-block";
import { FormBlockSheet } from "./form/form-block-sheet";
import type { BlockSheetProps, InlineBlockProps } from "./kit/block-views";
import { PaletteBlock } from "./palette/palette-block";
import { canOpenPreview } from "./preview/can-open-preview";
import { SitePreviewBlock } from "./preview/site-preview-block";
import { SitePreviewSheet } from "./preview/site-preview-sheet";
import { ProductDraftsBlock } from "./products/product-drafts-block";
import { ProductDraftsSheet } from "./products/product-drafts-sheet";
import { UploadBlock } from "./upload/upload-block";

// biome-ignore lint/suspicious/noExplicitAny: the type of a block's props depends on its `kind`
type Views = { Inline: ComponentType<InlineBlockProps<any>>; Sheet?: ComponentType<BlockSheetProps<any>> };

const VIEWS: Record<ChatBlockKind, Views> = {
  form: { Inline: FormBlock, Sheet: FormBlockSheet },
  choice: { Inline: ChoiceBlock },
  upload: { Inline: UploadBlock },
  palette: { Inline: PaletteBlock },
  product_drafts: { Inline: ProductDraftsBlock, Sheet: ProductDraftsSheet },
  design_gallery: { Inline: DesignGalleryBlock },
  site_preview: { Inline: SitePreviewBlock, Sheet: SitePreviewSheet },
  finish: { Inline: FinishBlock },
};

const viewsOf = (block: ChatBlock) => (canRenderChatBlock(block) ? VIEWS[block.kind] : undefined);

export function renderBlock(block: ChatBlock, place: { messageId: number; chatId: number }) {
  const Inline = viewsOf(block)?.Inline;
  return Inline ? <Inline block={block} {...place} /> : null;
}

export function renderBlockSheet(block: ChatBlock, sheet: Omit<BlockSheetProps<unknown>, "block">) {
  const Sheet = viewsOf(block)?.Sheet;
  return Sheet ? <Sheet block={block} {...sheet} /> : null;
}

/** Whether the block has a sheet that can be opened. */
export function opensInSheet(block: ChatBlock): boolean {
  if (block.kind === "site_preview") return canOpenPreview(block.props as SitePreviewBlockProps);
  return viewsOf(block)?.Sheet !== undefined;
}
