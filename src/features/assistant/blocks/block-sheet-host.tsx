import { useQueryClient } from "@tanstack/react-query";
import { Fragment, useEffect, useState } from "react";
import type { BlockTarget, ChatBlock } from "@/domain/assistant/chat-block";
import type { ChatMessage } from "@/domain/assistant/chat-records";
import { ImagePickerBottomSheet } from "@/media/pictures/image-picker-bottom-sheet";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { useGoalChatStore } from "../goals/goal-chat-store";
import { answerBlock } from "./answers/answer-block";
import { uploadBlockPhoto } from "./answers/upload-block-photo";
import { renderBlockSheet } from "./block-registry";

type Messages = readonly Pick<ChatMessage, "blocks">[];

/** Shows what this chat's blocks open: their sheets, the photo picker and the confirmation for skipping a step. */
export function BlockSheetHost({ messages }: { messages: Messages }) {
  const sheet = useGoalChatStore((state) => state.sheet);
  const picker = useGoalChatStore((state) => state.picker);
  const closeSheet = useGoalChatStore((state) => state.closeSheet);
  const block = findBlock(messages, sheet);
  const shown = useLastSheet(sheet, block);
  useForgottenSecrets(block);
  useClosedOnLeave();
  return (
    <>
      {shown ? (
        // A new key for each opening resets the sheet's state, such as its error messages.
        <Fragment key={shown.opening}>
          {renderBlockSheet(shown.block, {
            chatId: shown.target.chatId,
            isOpen: block !== undefined,
            onClose: closeSheet,
          })}
        </Fragment>
      ) : null}
      <BlockPhotoPicker block={findBlock(messages, picker)} />
      <SkipQuestion />
    </>
  );
}

function findBlock(messages: Messages, target: BlockTarget | null): ChatBlock | undefined {
  if (!target) return undefined;
  return messages.flatMap(({ blocks }) => blocks ?? []).find(({ id }) => id === target.blockId);
}

type LastSheet = { target: BlockTarget; block: ChatBlock; opening: number };

/** Returns the last opened sheet, even after it was closed, because its content must stay while it slides out. */
function useLastSheet(target: BlockTarget | null, block: ChatBlock | undefined): LastSheet | null {
  const [last, setLast] = useState<LastSheet | null>(null);
  if (!target || !block || (last?.target === target && last.block === block)) return last;
  const opening = (last?.opening ?? 0) + (last?.target === target ? 0 : 1);
  const next = { target, block, opening };
  setLast(next);
  return next;
}

/** Deletes what was typed into a secure form as soon as its sheet closes, for whatever reason. */
function useForgottenSecrets(block: ChatBlock | undefined) {
  const secureId = block?.kind === "form" && block.props.secure === true ? block.id : null;
  useEffect(() => {
    if (secureId === null) return;
    return () => useGoalChatStore.getState().clearDraft(secureId);
  }, [secureId]);
}

/** Closes the sheet, photo picker and confirmation on unmount, so that the next chat does not open with them. */
function useClosedOnLeave() {
  useEffect(
    () => () => {
      const { closeSheet, closePicker, setSkipping } = useGoalChatStore.getState();
      closeSheet();
      closePicker();
      setSkipping(null);
    },
    [],
  );
}

function SkipQuestion() {
  const queryClient = useQueryClient();
  const skipping = useGoalChatStore((state) => state.skipping);
  const setSkipping = useGoalChatStore((state) => state.setSkipping);
  return (
    <ConfirmDialog
      open={skipping !== null}
      onOpenChange={(open) => !open && setSkipping(null)}
      title="این قدم را رد می‌کنی؟"
      description="آنچه اینجا نوشته‌ای پاک می‌شود."
      confirmLabel="رد کردن"
      cancelLabel="انصراف"
      confirmTone="danger"
      onConfirm={() => skipping && void answerBlock(queryClient, skipping, { action: "skip" })}
    />
  );
}

function BlockPhotoPicker({ block }: { block: ChatBlock | undefined }) {
  const closePicker = useGoalChatStore((state) => state.closePicker);
  return (
    <ImagePickerBottomSheet
      title="انتخاب عکس"
      isOpen={block !== undefined}
      onOpenChange={(open) => {
        if (!open) closePicker();
      }}
      // Called after `closePicker`, but this closure still has the block for which the picker was open.
      onSelect={(picked) => {
        if (!block || picked.kind !== "image") return;
        void uploadBlockPhoto(block.id, picked.selection, block.step === "identity" ? "logo" : "product");
      }}
    />
  );
}
