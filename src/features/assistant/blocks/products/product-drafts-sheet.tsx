/*
 * Lets the user complete, remove and add products, then sends them as the block's answer. The
 * drafts and the stored changes are merged into rows on each render; each edit goes to the store
 * as a step function, and the new changes come back as new rows. Sending is refused until every
 * row is complete.
 */
import Plus from "lucide-react-native/icons/plus";
import { useState } from "react";
import { View } from "react-native";
import type { ProductDraftsBlockProps } from "@/domain/assistant/block-props";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { haptic, withSelection } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { AppSheet, SheetBody } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";
import { useGoalChatStore } from "../../goals/goal-chat-store";
import { BlockHint } from "../kit/block-card";
import { BlockSheetEnd } from "../kit/block-sheet-end";
import type { BlockSheetProps } from "../kit/block-views";
import { useBlockAnswer } from "../kit/use-block-answer";
import { useBlockDraft } from "../kit/use-block-draft";
import { useScrollToPart } from "../kit/use-scroll-to-part";
import { DraftRow } from "./draft-row";
import {
  addRow,
  editRow,
  isProductDraftComplete,
  type ProductDraftChanges,
  productDraftRows,
  removeRow,
} from "./product-draft-rows";

export function ProductDraftsSheet({
  block,
  chatId,
  isOpen,
  onClose,
}: BlockSheetProps<ProductDraftsBlockProps>) {
  // `remaining` caps the total number of rows, proposed ones included. With `remaining` at 5, the
  // add button shows for four rows and gives way to the hint at five.
  const { title, drafts, remaining, currencyLabel } = block.props;
  const [changes] = useBlockDraft<ProductDraftChanges>(block.id);
  const updateDraft = useGoalChatStore((state) => state.updateDraft);
  const { submit } = useBlockAnswer(block.id, chatId);
  // Stays true after the first refused attempt. Each row checks itself again on render, so its
  // marks go away once it is complete.
  const [showErrors, setShowErrors] = useState(false);
  const fault = useScrollToPart();
  // Removed rows are already left out here, so they neither block sending nor get sent.
  const rows = productDraftRows(drafts, changes);

  /** Changes the draft in the store, not the rendered copy, because two fields can change between two renders. */
  const change = (step: (changes: ProductDraftChanges) => ProductDraftChanges) => updateDraft(block.id, step);
  // Sends the merged rows, including the fields that the user never sees. Otherwise it turns on
  // the error marks, gives a warning haptic and scrolls to the first unfinished row.
  const send = () => {
    const unfinished = rows.find((row) => !isProductDraftComplete(row));
    // `find` also returns undefined for an empty list, so the length must be checked separately,
    // or an empty answer would be sent.
    if (rows.length > 0 && !unfinished) return void submit({ drafts: rows });
    setShowErrors(true);
    haptic.warning();
    // With no rows there is no place to scroll to.
    if (unfinished) fault.show(unfinished.id);
  };

  // `placeOf` and `fault.show` must get the same row id, or the scroll wouldn't find the row. The
  // id is also the key, so a row keeps its inputs when one above it is removed. The last row can't
  // be removed.
  return (
    <AppSheet isOpen={isOpen} onClose={onClose} title={title} scrolls={false} savesTyping>
      <SheetBody ref={fault.body} footer={<BlockSheetEnd block={block} chatId={chatId} onSubmit={send} />}>
        <View className="overflow-hidden rounded-2xl border border-border bg-surface">
          {rows.map((row, index) => (
            <View key={row.id} {...fault.placeOf(row.id)}>
              {index > 0 ? <View className="mx-3.5 h-px bg-separator" /> : null}
              <DraftRow
                row={row}
                currencyLabel={currencyLabel}
                canRemove={rows.length > 1}
                showErrors={showErrors}
                onEdit={(edit) => change(editRow(row.id, edit))}
                onRemove={withSelection(() => change(removeRow(row.id)))}
              />
            </View>
          ))}
        </View>
        {rows.length < remaining ? (
          <AddButton onPress={withSelection(() => change(addRow))} />
        ) : (
          <BlockHint>
            {`فعلاً تا ${convertEnglishToPersian(String(remaining))} محصول می‌توانی ثبت کنی؛ بقیه را بعد از انتشار اضافه کن.`}
          </BlockHint>
        )}
      </SheetBody>
    </AppSheet>
  );
}

/**
 * Shown only while there is room for another row; the check is made by the sheet.
 */
const AddButton = ({ onPress }: { onPress: () => void }) => (
  <AnimatedPressable
    accessibilityRole="button"
    accessibilityLabel="افزودن محصول"
    onPress={onPress}
    className="min-h-11 flex-row-reverse items-center justify-center gap-2 rounded-xl bg-accent-soft"
  >
    <Icon as={Plus} size={18} color="accentSoftForeground" />
    <Text className="font-medium text-accent-soft-foreground">افزودن محصول</Text>
  </AnimatedPressable>
);
