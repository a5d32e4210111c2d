import { getUserFacingErrorMessage } from "@/core/errors";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { Toast } from "@/ui/toast";
import { type ConversationAction, useConversationActions, useToggleTag } from "../conversation-actions";
import { STATUS_LABELS } from "../texts";
import type { NameOf } from "../use-team";

/** Actions on a conversation besides replying. A toast reports each failure, and each new status or assignee. */
export function useThreadActions(conversationId: number, myAdminId: number | null, nameOf: NameOf) {
  const actions = useConversationActions(conversationId, myAdminId);
  const notes = useConversationActions(conversationId, myAdminId);
  const tags = useToggleTag(conversationId, myAdminId);
  const report = (fallback: string) => (error: unknown) =>
    void Toast.show({ type: "error", text1: getUserFacingErrorMessage(error, fallback) });

  // `run` is not limited to one action at a time, so that the user can assign a colleague during a status change.
  const run = async (chosen: ConversationAction) => {
    await actions.mutateAsync(chosen);
    const done = doneText(chosen, nameOf);
    if (done) Toast.show({ type: "success", text1: done });
  };
  const responder = useSubmitOnce((type: "take-over" | "release") => run({ type }));
  const note = useSubmitOnce((body: string) => notes.mutateAsync({ type: "note", body }));
  return {
    isBusy: actions.isPending || responder.isSubmitting,
    changeResponder: (type: "take-over" | "release") =>
      void responder.submit(type).catch(report("انجام نشد")),
    run: (chosen: ConversationAction) => void run(chosen).catch(report("انجام نشد")),
    isSavingNote: note.isSubmitting,
    saveNote: (body: string, onSaved: () => void) => void note.submit(body).then(onSaved, report("ثبت نشد")),
    pendingTagId: tags.isPending ? tags.variables.tagId : null,
    toggleTag: (tagId: number, on: boolean) =>
      tags.mutate({ tagId, on }, { onError: report("برچسب تغییر نکرد") }),
  };
}

function doneText(action: ConversationAction, nameOf: NameOf): string | null {
  if (action.type === "status") return `وضعیت: ${STATUS_LABELS[action.status]}`;
  if (action.type !== "assign") return null;
  const { assigneeAdminId } = action;
  return assigneeAdminId === null ? "مسئول گفتگو برداشته شد" : `گفتگو به ${nameOf(assigneeAdminId)} سپرده شد`;
}
