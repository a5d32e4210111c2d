import type { ChatBlock } from "@/domain/assistant/chat-block";

/** A block whose kind is known, and with it what its `props` hold. */
export type BlockOf<Props> = Omit<ChatBlock, "props"> & { props: Props };

/** A block's part of the conversation. */
export type InlineBlockProps<Props> = { block: BlockOf<Props>; messageId: number; chatId: number };

/** A block's sheet; it stays drawn while it slides away. */
export type BlockSheetProps<Props> = {
  block: BlockOf<Props>;
  chatId: number;
  isOpen: boolean;
  onClose: () => void;
};
