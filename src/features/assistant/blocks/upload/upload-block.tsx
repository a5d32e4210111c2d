import { View } from "react-native";
import type { UploadBlockProps } from "@/domain/assistant/block-props";
import { haptic, withImpact } from "@/ui/haptic";
import { useGoalChatStore } from "../../goals/goal-chat-store";
import { blockUploadItems } from "../answers/upload-block-photo";
import { BlockActions, BlockButton, NATURAL_SIZE } from "../kit/block-button";
import { BlockCard, BlockError, BlockHint, BlockTitle } from "../kit/block-card";
import type { InlineBlockProps } from "../kit/block-views";
import { useBlockAnswer } from "../kit/use-block-answer";
import { UploadThumb } from "./upload-thumb";

/** Asks for photos, such as the shop's logo or its products. */
export function UploadBlock({ block, messageId, chatId }: InlineBlockProps<UploadBlockProps>) {
  const { title, hint, maxFiles, submitLabel, skipLabel } = block.props;
  const items = useGoalChatStore(({ drafts }) => blockUploadItems(drafts[block.id]));
  const openPicker = useGoalChatStore((state) => state.openPicker);
  const updateDraft = useGoalChatStore((state) => state.updateDraft);
  const { isSubmitting, error, submit, skip } = useBlockAnswer(block.id, chatId);

  const assetIds = items.flatMap(({ assetId }) => assetId ?? []);
  const isUploading = items.some(({ status }) => status === "uploading");
  const hasPhotos = assetIds.length > 0;

  const remove = (id: string) => {
    haptic.selection();
    updateDraft(block.id, (draft) => ({
      ...draft,
      items: blockUploadItems(draft).filter((item) => item.id !== id),
    }));
  };

  return (
    <BlockCard>
      <BlockTitle>{title}</BlockTitle>
      {hint ? <BlockHint>{hint}</BlockHint> : null}
      {items.length > 0 ? (
        <View className="flex-row-reverse flex-wrap gap-2">
          {items.map((item) => (
            <UploadThumb key={item.id} item={item} onRemove={() => remove(item.id)} />
          ))}
        </View>
      ) : null}
      <BlockError message={error || items.find(({ status }) => status === "failed")?.error} />
      {items.length < maxFiles ? (
        <BlockButton
          variant={hasPhotos ? "secondary" : "primary"}
          label={items.length > 0 ? "افزودن عکس دیگر" : "انتخاب عکس"}
          disabled={isSubmitting}
          style={NATURAL_SIZE}
          onPress={withImpact(() => openPicker({ chatId, messageId, blockId: block.id }))}
        />
      ) : null}
      {hasPhotos || skipLabel ? (
        <BlockActions>
          {hasPhotos ? (
            <BlockButton
              label={submitLabel}
              disabled={isUploading}
              loading={isSubmitting}
              onPress={() => submit({ assetIds })}
            />
          ) : null}
          {skipLabel ? (
            <BlockButton
              variant="secondary"
              label={skipLabel}
              disabled={isSubmitting || isUploading}
              onPress={skip}
            />
          ) : null}
        </BlockActions>
      ) : null}
    </BlockCard>
  );
}
