/*
 * Finds a design again by its layout, by searching the galleries in the chat's messages.
 */
import { useMemo } from "react";
import type { DesignGalleryBlockProps, GalleryDesign } from "@/domain/assistant/block-props";
import type { ChatMessage } from "@/domain/assistant/chat-records";
import { useChat } from "../../chats/api";

/**
 * Filtering by kind first is what justifies the cast of the props. A message without blocks gives
 * an empty list.
 */
const designsIn = ({ blocks }: ChatMessage): GalleryDesign[] =>
  (blocks ?? [])
    .filter(({ kind }) => kind === "design_gallery")
    .flatMap(({ props }) => (props as DesignGalleryBlockProps).designs);

/** Returns the design with this layout from the latest message that offers it, or null. */
export function useDesignOfBlock(chatId: number, layoutRef: string): GalleryDesign | null {
  const messages = useChat(String(chatId)).chat?.messages;
  return useMemo(() => {
    const found = messages?.map((message) =>
      designsIn(message).find((design) => design.layoutRef === layoutRef),
    );
    // `found` has one entry per message: for [A, undefined, B] the result is B. It is null while
    // there are no messages.
    return found?.findLast(Boolean) ?? null;
  }, [messages, layoutRef]);
}
