import type { ChatBlock } from "@/domain/assistant/chat-block";

/** A block of a known kind, with typed `props`. */
export type BlockOf<Props> = Omit<ChatBlock, "props"> & { props: Props };

/** Props of the card that shows a block in the chat. */
export type InlineBlockProps<Props> = { block: BlockOf<Props>; messageId: number; chatId: number };

/** Props of a block's sheet. The sheet stays mounted after closing, so that it can slide out. */
export type BlockSheetProps<Props> = {
  block: BlockOf<Props>;
  chatId: number;
  isOpen: boolean;
  onClose: () => void;
};
