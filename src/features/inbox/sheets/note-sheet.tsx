import { useState } from "react";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { useOnOpen } from "@/ui/sheet/use-on-open";
import { Text } from "@/ui/text";
import { InboxSheet } from "./inbox-sheet";

const MOST_LETTERS = 5000;

type NoteSheetProps = {
  isOpen: boolean;
  onClose: () => void;
  saving: boolean;
  onSave: (note: string) => void;
};

/** Lets the user write a note that only colleagues see. */
export function NoteSheet({ isOpen, onClose, saving, onSave }: NoteSheetProps) {
  const [text, setText] = useState("");
  useOnOpen(isOpen, () => setText(""));
  const note = text.trim();
  return (
    <InboxSheet
      isOpen={isOpen}
      onClose={onClose}
      title="یادداشت داخلی"
      primaryLabel="ثبت"
      primaryDisabled={saving || note === ""}
      onPrimaryPress={() => onSave(note)}
    >
      <Text className="text-[13px] text-muted-foreground">
        یادداشت فقط برای همکاران در گفتگو دیده می‌شود و برای مشتری ارسال نمی‌شود.
      </Text>
      <SheetInput
        autoFocus
        multiline
        value={text}
        onChangeText={setText}
        maxLength={MOST_LETTERS}
        placeholder="مثلاً: مشتری فردا برای پرداخت تماس می‌گیرد"
        accessibilityLabel="متن یادداشت"
        style={{ minHeight: 140, textAlignVertical: "top" }}
      />
    </InboxSheet>
  );
}
