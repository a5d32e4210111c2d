import { ActionRows } from "@/ui/sheet/action-rows";
import { AppSheet } from "@/ui/sheet/app-sheet";
import type { MessageActionItem } from "./message-action";

type MessageActionsSheetProps = {
  isOpen: boolean;
  onOpenChange: (open: boolean) => void;
  actions: MessageActionItem[];
  /** Selecting an action does not close the sheet; the parent must do that. */
  onSelect: (key: string) => void;
};

export function MessageActionsSheet({ isOpen, onOpenChange, actions, onSelect }: MessageActionsSheetProps) {
  return (
    <AppSheet isOpen={isOpen} onClose={() => onOpenChange(false)} title="گزینه‌ها">
      <ActionRows
        rows={actions.map(({ key, title, icon, disabled, active }) => ({
          icon,
          label: title,
          disabled,
          selected: active,
          onPress: () => onSelect(key),
        }))}
      />
    </AppSheet>
  );
}
