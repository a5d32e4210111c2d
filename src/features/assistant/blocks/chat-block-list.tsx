import { Component, type ErrorInfo, type ReactNode } from "react";
import { View } from "react-native";
import type { ChatBlock } from "@/domain/assistant/chat-block";
import { canRenderChatBlock } from "@/domain/assistant/goals";
import { renderBlock } from "./block-registry";
import { BlockCard, BlockHint } from "./kit/block-card";

type ChatBlockListProps = { blocks: ChatBlock[]; messageId: number; chatId: number };

/**
 * The blocks of a guided chat's message. Answered ones are hidden, since later messages show the outcome. Blocks that
 * this version of the app does not know stay visible, as text.
 */
export function ChatBlockList({ blocks, messageId, chatId }: ChatBlockListProps) {
  const shown = blocks.filter((block) => !canRenderChatBlock(block) || block.input?.status !== "answered");
  if (shown.length === 0) return null;
  return (
    <View className="gap-2.5 px-3 py-2">
      {shown.map((block) => (
        <BlockBoundary key={block.id} block={block}>
          <Block block={block} messageId={messageId} chatId={chatId} />
        </BlockBoundary>
      ))}
    </View>
  );
}

type BlockProps = Omit<ChatBlockListProps, "blocks"> & { block: ChatBlock };

function Block({ block, ...place }: BlockProps) {
  if (!canRenderChatBlock(block)) return <Fallback block={block} />;
  if (block.input?.status !== "superseded") return renderBlock(block, place);
  return (
    <BlockCard muted>
      <BlockHint>{`${block.props.title ?? ""}: این قدم کنار گذاشته شد.`}</BlockHint>
    </BlockCard>
  );
}

const Fallback = ({ block: { fallbackText, input } }: { block: ChatBlock }) => (
  <BlockCard muted>
    <BlockHint>{fallbackText}</BlockHint>
    {input ? <BlockHint>برای ادامه، برنامه را به‌روز کنید یا از پنل وب استفاده کنید.</BlockHint> : null}
  </BlockCard>
);

type BoundaryProps = { block: ChatBlock; children: ReactNode };
type BoundaryState = { block: ChatBlock; hasFailed: boolean };

/** If a block fails to render, shows its fallback text until new data for the block arrives. */
class BlockBoundary extends Component<BoundaryProps, BoundaryState> {
  state: BoundaryState = { block: this.props.block, hasFailed: false };

  static getDerivedStateFromProps({ block }: BoundaryProps, state: BoundaryState) {
    return block === state.block ? null : { block, hasFailed: false };
  }

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  componentDidCatch({ name, message }: Error, { componentStack }: ErrorInfo) {
    console.warn("A block could not be drawn:", name, message, componentStack);
  }

  render() {
    return this.state.hasFailed ? <Fallback block={this.props.block} /> : this.props.children;
  }
}
