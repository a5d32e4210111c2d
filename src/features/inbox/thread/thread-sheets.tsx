import type { ConversationSummary, SavedReply, TeamMember } from "@/domain/inbox/records";
import type { useTags } from "../inbox-queries";
import { ProductSheet } from "../products/product-sheet";
import { ContactSheet } from "../sheets/contact-sheet";
import { NoteSheet } from "../sheets/note-sheet";
import { SavedReplySheet } from "../sheets/saved-reply-sheet";
import { TagSheet } from "../sheets/tag-sheet";
import { type ThreadAction, ThreadActionsSheet } from "../sheets/thread-actions-sheet";
import { shownName } from "../texts";
import type { useInboxAccess } from "../use-inbox-access";
import type { useSendMessage } from "../use-send-message";
import type { useOpenSheet } from "./use-open-sheet";
import type { useThreadActions } from "./use-thread-actions";

type ThreadSheetsProps = {
  summary: ConversationSummary;
  access: ReturnType<typeof useInboxAccess>;
  members: readonly TeamMember[];
  tags: ReturnType<typeof useTags>;
  sheets: ReturnType<typeof useOpenSheet>;
  actions: ReturnType<typeof useThreadActions>;
  sender: ReturnType<typeof useSendMessage>;
  onPickReply: (reply: SavedReply) => void;
};

export function ThreadSheets(props: ThreadSheetsProps) {
  const { summary, access, members, tags, sheets, actions, sender, onPickReply } = props;
  const { propsOf } = sheets;
  const take = (action: ThreadAction) => {
    if (action.type === "note" || action.type === "tags") sheets.openNext(action.type);
    else actions.run(action);
  };
  return (
    <>
      <ContactSheet {...propsOf("contact")} conversationId={summary.id} />
      <ProductSheet
        {...propsOf("cards", "cart")}
        customer={shownName(summary)}
        mode={sheets.sheet === "cart" ? "cart" : "cards"}
        onSendCards={sender.sendProductCards}
        onSendCart={sender.sendCheckoutLink}
      />
      <SavedReplySheet
        {...propsOf("replies", "slash")}
        // After "/", the user goes on typing the shortcut. Without the keyboard, those taps would choose a reply.
        keepsKeyboard={sheets.sheet === "slash"}
        initialQuery=""
        onPick={onPickReply}
      />
      <TagSheet
        {...propsOf("tags")}
        tags={tags.tags}
        loading={tags.isLoading}
        selected={summary.tagIds ?? []}
        pendingTagId={actions.pendingTagId}
        onToggle={actions.toggleTag}
      />
      <NoteSheet
        {...propsOf("note")}
        saving={actions.isSavingNote}
        onSave={(body) => actions.saveNote(body, sheets.closeThisOpening)}
      />
      <ThreadActionsSheet
        {...propsOf("actions")}
        {...access}
        conversation={summary}
        members={members}
        onAction={take}
      />
    </>
  );
}
