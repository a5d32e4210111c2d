/*
 * Shows a sheet with the editable headline, highlights and caption, and starts the making of a
 * picture once the user confirms. Session state decides whether it is open, which of two modes it
 * is in and which candidate it belongs to. Edits go back through `session.editContent`, and the
 * main button calls `session.applyContentSheet`. Copying the caption works apart from that and
 * needs only a caption that is not blank.
 */
import { setStringAsync } from "expo-clipboard";
import Copy from "lucide-react-native/icons/copy";
import { AlertLine } from "@/ui/alert-line";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { Toast } from "@/ui/toast";
import { StudioSheet } from "../../../studio-sheet";
import { isReadyForFollowUp } from "../session/next-version";
import { isBusy } from "../session/social-state";
import type { SocialSessionView } from "../session/use-social-session";
import { flattenSocialGenerations } from "../version-helpers";
import { SocialContentEditor } from "./social-content-editor";

/**
 * The keys are the values of `sheetMode`, so a new mode needs an entry here.
 */
const TEXTS = {
  version: {
    title: "متن نسخه جدید",
    confirm: "بساز",
    note: "متن نسخه جدید را بازبینی کنید. با تأیید شما تصویر تازه ساخته می‌شود.",
  },
  recompose: {
    title: "ویرایش متن",
    confirm: "اعمال متن",
    note: "با تأیید، نسخه تازه‌ای ساخته می‌شود که فقط متن روی طرح در آن عوض شده است.",
  },
};

/** Lets the user check and edit a text before a picture is made with it. */
export function TextSheet({ session }: { session: SocialSessionView }) {
  const { state, run, set } = session;
  const { sheetMode, sheetCandidateId, content, versionPrompt } = state;
  const { title, confirm, note } = TEXTS[sheetMode];
  const entries = flattenSocialGenerations(run?.generations ?? []);
  // Looked up by id and not by the selected page, so the sheet stays with its own candidate when
  // the selection moves or new entries arrive.
  const candidate = entries.find((entry) => entry.candidate.id === sheetCandidateId)?.candidate;
  const hasTextLayer = Boolean(candidate?.editableOutputAsset);
  // A text for a new version counts only while the prompt it was written for is still the
  // candidate's prompt. With `versionPrompt` "blue", a current prompt of "blue " still matches
  // because it is trimmed, but "red" disables the button. In the other mode the candidate must
  // have an editable asset.
  const isApplicable =
    sheetMode === "version"
      ? versionPrompt === (state.nextPrompts[sheetCandidateId ?? ""] ?? "").trim()
      : hasTextLayer;

  const copyCaption = async () => {
    try {
      await setStringAsync(content?.caption ?? "");
      Toast.show({ type: "success", text1: "کپشن کپی شد" });
    } catch {
      // The message goes into the session state, which this sheet displays below the fields.
      set({ statusMessage: "کپی کپشن ناموفق بود؛ دوباره تلاش کنید." });
    }
  };

  // The main button stays disabled while the session is busy, an action is pending, the run is not
  // ready for a follow-up, or there is no applicable content. The notes in the sheet explain two
  // of these cases: pictures still being made, and a picture without a text layer.
  return (
    <StudioSheet
      visible={state.isSheetOpen}
      onClose={() => set({ isSheetOpen: false })}
      title={title}
      primaryLabel={confirm}
      primaryDisabled={
        isBusy(state) || state.pending !== null || !isReadyForFollowUp(run) || !content || !isApplicable
      }
      onPrimaryPress={() => void session.applyContentSheet()}
    >
      <Text className="text-[13px]">{note}</Text>
      {isReadyForFollowUp(run) ? null : (
        <Text className="text-[13px] text-muted-foreground">
          صبر کنید تا همه تصویرهای این نسخه ساخته شوند.
        </Text>
      )}
      {content ? <SocialContentEditor inSheet content={content} onChange={session.editContent} /> : null}
      {state.statusMessage ? <AlertLine text={state.statusMessage} /> : null}
      {sheetMode === "recompose" && !hasTextLayer ? (
        <Text className="text-[12px] text-muted-foreground">
          نسخه قدیمی تصویر لایه قابل ویرایش ندارد. کپشن را می‌توانید کپی کنید.
        </Text>
      ) : null}
      <TextLink
        icon={Copy}
        label="کپی کپشن"
        disabled={!content?.caption.trim()}
        onPress={() => void copyCaption()}
      />
    </StudioSheet>
  );
}
