/*
 * Lets the user type a change for one finished picture and start preparing the next version from
 * it. The typed text is kept in the session state under the candidate's id, so each picture has
 * its own draft. The actions act on the selected picture, so they are off while another one is
 * selected, although typing stays possible.
 */
import BookmarkPlus from "lucide-react-native/icons/bookmark-plus";
import Plus from "lucide-react-native/icons/plus";
import Type from "lucide-react-native/icons/type";
import { ActivityIndicator, Pressable, TextInput, View } from "react-native";
import { Icon } from "@/ui/icon";
import { useSheetInputStyle } from "@/ui/sheet/sheet";
import { TextLink } from "@/ui/text-link";
import { useTheme } from "@/ui/theme/use-theme";
import { isBusy } from "../session/social-state";
import type { SocialSessionView } from "../session/use-social-session";

type FollowUpProps = {
  session: SocialSessionView;
  candidateId: string;
  /**
   * `prepareVersion` and `openRecompose` are called without a candidate id, so this flag is what
   * ties them to the picture shown here.
   */
  isSelected: boolean;
  onSavePrompt: () => void;
};

/** Controls below a finished picture: request a changed version, edit its text, or save its design as a prompt. */
export function FollowUp({ session, candidateId, isSelected, onSavePrompt }: FollowUpProps) {
  const { colors } = useTheme();
  const inputStyle = useSheetInputStyle();
  const { state, set } = session;
  // A picture without a draft has no entry yet; the empty string keeps the input controlled.
  const prompt = state.nextPrompts[candidateId] ?? "";
  // Covers work anywhere in the session, so the spinner can appear here for an action that was
  // started elsewhere.
  const isWorking = isBusy(state) || state.isPreparing;
  // A draft of spaces counts as empty: "  " trims to "" and leaves the button off. While working,
  // the button is off too but keeps its accent background, against which the spinner is drawn.
  const isOff = isWorking || !isSelected || !prompt.trim();
  return (
    <View className="gap-1">
      <View className="flex-row-reverse items-center gap-2">
        <TextInput
          accessibilityLabel="دستور نسخه جدید تصویر"
          placeholder="چه تغییری بدهیم؟"
          placeholderTextColor={colors.mutedForeground}
          multiline
          value={prompt}
          onChangeText={(text) =>
            set(({ nextPrompts }) => ({ nextPrompts: { ...nextPrompts, [candidateId]: text } }))
          }
          style={[inputStyle, { flex: 1, maxHeight: 96, backgroundColor: colors.surface }]}
        />
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="آماده‌سازی متن نسخه جدید"
          aria-disabled={isOff}
          aria-busy={isWorking}
          disabled={isOff}
          onPress={() => void session.prepareVersion()}
          className="h-11 w-11 items-center justify-center rounded-full active:opacity-80"
          style={{ backgroundColor: isOff && !isWorking ? colors.surface3 : colors.accent }}
        >
          {isWorking ? (
            <ActivityIndicator size="small" color={colors.accentForeground} />
          ) : (
            <Icon as={Plus} color={isOff ? "mutedForeground" : "accentForeground"} />
          )}
        </Pressable>
      </View>
      <View className="flex-row-reverse justify-center gap-2">
        <TextLink
          icon={Type}
          label="ویرایش متن"
          // The text that the server is preparing would replace what the user types.
          disabled={!isSelected || state.isPreparing}
          onPress={session.openRecompose}
        />
        <TextLink icon={BookmarkPlus} label="ذخیره پرامپت" disabled={!isSelected} onPress={onSavePrompt} />
      </View>
    </View>
  );
}
