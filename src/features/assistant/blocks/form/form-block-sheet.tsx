/*
 * Renders a form block as a sheet and validates it before anything is sent. The answers live in
 * the block's draft, in a store that the chat card reads too, while validation messages and the
 * expanded field are local state. An edit goes through `change` into the draft and comes back to
 * the field through `readFieldValue`. The submit button runs `send`, which either submits the
 * answers or scrolls to the first faulty field.
 */
import { useState } from "react";
import { View } from "react-native";
import type { FormBlockField, FormBlockProps } from "@/domain/assistant/block-props";
import { haptic } from "@/ui/haptic";
import { AppSheet, SheetBody } from "@/ui/sheet/app-sheet";
import { BlockHint } from "../kit/block-card";
import { BlockSheetEnd } from "../kit/block-sheet-end";
import type { BlockSheetProps } from "../kit/block-views";
import { useBlockAnswer } from "../kit/use-block-answer";
import { useBlockDraft } from "../kit/use-block-draft";
import { useScrollToPart } from "../kit/use-scroll-to-part";
import {
  type FieldDraft,
  fieldAnswers,
  readFieldValue,
  validateFields,
  withLocationOptions,
} from "./field-rules";
import { FormField } from "./form-field";

export function FormBlockSheet({ block, chatId, isOpen, onClose }: BlockSheetProps<FormBlockProps>) {
  const { title, description, fields, secure } = block.props;
  const [draft, patch] = useBlockDraft<FieldDraft>(block.id);
  const { submit } = useBlockAnswer(block.id, chatId);
  const [messages, setMessages] = useState<Record<string, string>>({});
  const fault = useScrollToPart();
  /** The name of the field whose options are expanded. */
  const [openField, setOpenField] = useState<string | null>(null);

  const change = (field: FormBlockField, value: unknown) => {
    const entries = { [field.name]: value };
    // Picking the same province again keeps the city, because only a value that differs from the
    // current one clears its dependents. If `city` names `province` as its `provinceField`, a new
    // province 8 gives `{ province: 8, city: null }`, sent as one patch.
    if (value !== readFieldValue(field, draft)) {
      // The chosen city belongs to the previous province: clear it.
      for (const { name, provinceField } of fields) if (provinceField === field.name) entries[name] = null;
    }
    patch(entries);
    // Drops this field's message only; the others stay until the next submit validates all fields
    // again.
    setMessages(({ [field.name]: _settled, ...others }) => others);
  };
  const send = () => {
    const found = validateFields(fields, draft);
    setMessages(found);
    // Searches `fields` rather than `found`, so the sheet scrolls to the first fault in display
    // order.
    const wrong = fields.find(({ name }) => found[name]);
    if (!wrong) return void submit(fieldAnswers(fields, draft));
    haptic.warning();
    fault.show(wrong.name);
  };

  return (
    <AppSheet isOpen={isOpen} onClose={onClose} title={title} scrolls={false} savesTyping={!secure}>
      <SheetBody ref={fault.body} footer={<BlockSheetEnd block={block} chatId={chatId} onSubmit={send} />}>
        {description ? <BlockHint>{description}</BlockHint> : null}
        {fields.map((field) => (
          <View key={field.name} {...fault.placeOf(field.name)}>
            <FormField
              field={withLocationOptions(field, fields, draft)}
              value={readFieldValue(field, draft)}
              error={messages[field.name]}
              onChange={(value) => change(field, value)}
              isOpen={openField === field.name}
              onToggle={() => {
                const opens = openField !== field.name;
                setOpenField(opens ? field.name : null);
                // Opening this field may collapse another one above it and move this one, so the
                // scroll gives the new layout a frame to be recorded.
                if (opens) requestAnimationFrame(() => fault.show(field.name));
              }}
            />
          </View>
        ))}
      </SheetBody>
    </AppSheet>
  );
}
