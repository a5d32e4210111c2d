import { Image } from "expo-image";
import { useFocusEffect } from "expo-router";
import Camera from "lucide-react-native/icons/camera";
import MessageSquareText from "lucide-react-native/icons/message-square-text";
import Send from "lucide-react-native/icons/send";
import X from "lucide-react-native/icons/x";
import { type ReactNode, type Ref, useCallback, useEffect, useImperativeHandle, useState } from "react";
import { Pressable, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { clearOnSwitch } from "@/core/session/belongings";
import { useBusinessStore } from "@/core/session/business-store";
import type { PickedImage, SavedReply } from "@/domain/inbox/records";
import { ImagePickerBottomSheet } from "@/media/pictures/image-picker-bottom-sheet";
import { cn } from "@/ui/cn";
import { useAfterCorrection } from "@/ui/form/use-after-correction";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { SegmentedTabs } from "@/ui/segmented-tabs";
import { Text } from "@/ui/text";
import { useKeyboardHeight } from "@/ui/use-keyboard-height";
import type { SendOptions } from "../use-send-message";
import { ReplyInput } from "./reply-input";

type ReplyMode = "private" | "public";

/**
 * A saved reply that was inserted into the field. `before` and `whole` are the field's text before and after the
 * insertion; `earlier` is the saved reply that `before` already contained, if any.
 */
type AppliedReply = SavedReply & { whole: string; before: string; earlier: AppliedReply | null };

type Draft = { text: string; reply: AppliedReply | null; replyMode: ReplyMode };
const EMPTY: Draft = { text: "", reply: null, replyMode: "private" };

/**
 * What each conversation's field held last, by shop and conversation, since conversations of two shops can have the
 * same id.
 */
const begun = new Map<string, Draft>();
clearOnSwitch("user", () => begun.clear());

/**
 * What the user types to find a saved reply, which then replaces it: a "/" and at most one word. With a second "/", the
 * text is a path, which belongs to the message.
 */
const SHORTCUT = /^\/[^\s/]*\s*$/;

export type ComposerHandle = {
  insertText: (text: string) => void;
  applySavedReply: (reply: SavedReply) => void;
};

type ComposerProps = {
  ref?: Ref<ComposerHandle>;
  conversationId: number;
  /** Called with the reply. The composer clears immediately, without waiting for the result. */
  onSend: (text: string | null, image: PickedImage | null, options: SendOptions) => unknown;
  disabled?: boolean;
  placeholder?: string;
  tools?: ReactNode;
  /** True if the customer's latest message is a comment on a post, so staff can reply below the post or privately. */
  replyModeAvailable?: boolean;
  /** Called when the user types "/" into the empty field, to open the saved replies. */
  onSlash?: (query: string) => void;
};

const REPLY_MODES = [
  { value: "private", label: "پاسخ خصوصی (دایرکت)" },
  { value: "public", label: "پاسخ عمومی زیر پست" },
] as const;

/** The input area at the bottom of a thread, in which staff write to the customer. */
export function Composer({
  ref,
  conversationId,
  onSend,
  disabled = false,
  placeholder = "پیام به مشتری…",
  tools,
  replyModeAvailable = false,
  onSlash,
}: ComposerProps) {
  const [place] = useState(() => `${useBusinessStore.getState().currentBusinessId}/${conversationId}`);
  const [draft] = useState(() => {
    const last = begun.get(place);
    // Without a text, a "public" chosen for an earlier reply must not apply to the next.
    return last?.text ? last : EMPTY;
  });
  const [text, setText] = useState(draft.text);
  const [image, setImage] = useState<PickedImage | null>(null);
  const [reply, setReply] = useState(draft.reply);
  const [replyMode, setReplyMode] = useState(draft.replyMode);
  const [isPickerOpen, setIsPickerOpen] = useState(false);
  const safeArea = useSafeAreaInsets().bottom;
  const isKeyboardShown = useKeyboardHeight() > 0;
  useEffect(() => {
    begun.set(place, { text, reply, replyMode });
  }, [place, text, reply, replyMode]);

  // The same conversation may have been open above this page, and the reply sent or changed there.
  useFocusEffect(
    useCallback(() => {
      const latest = begun.get(place) ?? EMPTY;
      setText(latest.text);
      setReply(latest.reply);
      // Take over "public" only with the text that it was chosen for: a picture attached here may be a private reply.
      if (latest.text || latest.replyMode === "private") setReplyMode(latest.replyMode);
    }, [place]),
  );

  useImperativeHandle(ref, () => ({
    insertText: (more) => setText((now) => (now ? `${now} ${more}` : more)),
    applySavedReply: (chosen) => {
      const before = SHORTCUT.test(text) ? "" : text;
      const whole = `${before.trimEnd()}\n${chosen.body}`.trimStart();
      setText(whole);
      setReply({ ...chosen, whole, before, earlier: before ? reply : null });
    },
  }));

  const words = text.trim();
  const canSend = !disabled && (words !== "" || image !== null);
  const pressSend = useAfterCorrection(() => {
    if (!canSend) return;
    haptic.impact();
    onSend(words || null, image, {
      savedReplyId: reply?.id ?? null,
      replyMode: replyModeAvailable ? replyMode : null,
    });
    setText("");
    setImage(null);
    setReply(null);
  });
  // The service fills in a saved reply's placeholders only if it receives the reply's id. So when the user removes the
  // saved reply, its text is removed too, unless the user has edited the field since.
  const dropReply = () => {
    if (text === reply?.whole) setText(reply.before);
    setReply(reply?.earlier ?? null);
  };
  const type = (next: string) => {
    if (!reply && text === "" && next === "/") onSlash?.("");
    setText(next);
  };
  return (
    <View
      className="shrink gap-2 border-t border-border bg-background px-3 pt-2"
      style={{ paddingBottom: isKeyboardShown ? 8 : Math.max(safeArea, 8) }}
    >
      {replyModeAvailable ? (
        <SegmentedTabs
          options={REPLY_MODES}
          value={replyMode}
          onChange={setReplyMode}
          accessibilityLabel="نوع پاسخ به کامنت"
        />
      ) : null}
      {tools ? <View className="flex-row-reverse gap-2">{tools}</View> : null}
      {reply || image ? (
        <View className="flex-row-reverse items-center gap-2">
          {reply ? <ReplyChip title={reply.title} onRemove={dropReply} /> : null}
          {image ? <Thumbnail uri={image.uri} onRemove={() => setImage(null)} /> : null}
        </View>
      ) : null}
      <View className="shrink flex-row-reverse items-end gap-2">
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="افزودن تصویر"
          aria-disabled={disabled}
          disabled={disabled}
          onPress={() => setIsPickerOpen(true)}
          className="size-11 items-center justify-center rounded-xl bg-surface-secondary active:opacity-70"
          style={disabled && { opacity: 0.5 }}
        >
          <Icon as={Camera} color="link" />
        </Pressable>
        <ReplyInput text={text} onChangeText={type} placeholder={placeholder} editable={!disabled} />
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="ارسال پیام"
          aria-disabled={!canSend}
          disabled={!canSend}
          onPress={pressSend}
          className={cn(
            "size-11 items-center justify-center rounded-xl active:opacity-70",
            canSend ? "bg-accent" : "bg-surface-tertiary",
          )}
        >
          <View style={POINTS_LEFT}>
            <Icon as={Send} color={canSend ? "accentForeground" : "mutedForeground"} />
          </View>
        </Pressable>
      </View>
      <ImagePickerBottomSheet
        isOpen={isPickerOpen}
        onOpenChange={setIsPickerOpen}
        title="افزودن تصویر"
        disabled={disabled}
        onSelect={(result) => {
          if (result.kind !== "image") return;
          const { uri, fileName, mimeType } = result.selection;
          setImage({ uri, name: fileName, mimeType });
        }}
      />
    </View>
  );
}

const POINTS_LEFT = { transform: [{ scaleX: -1 }] };

const ReplyChip = ({ title, onRemove }: { title: string; onRemove: () => void }) => (
  <View className="h-9 min-w-0 shrink flex-row-reverse items-center gap-1.5 rounded-full bg-accent-soft px-3">
    <Icon as={MessageSquareText} size={ICON_SIZE.xs} color="accentSoftForeground" />
    <Text numberOfLines={1} className="shrink text-[12px] text-accent-soft-foreground">
      {`پاسخ آماده: ${title}`}
    </Text>
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="کنار گذاشتن پاسخ آماده"
      onPress={onRemove}
      className="-my-0.5 -ml-3 size-10 items-center justify-center"
    >
      <Icon as={X} size={ICON_SIZE.xs} color="accentSoftForeground" />
    </Pressable>
  </View>
);

const Thumbnail = ({ uri, onRemove }: { uri: string; onRemove: () => void }) => (
  <View className="size-16">
    <Image source={{ uri }} contentFit="cover" style={{ width: 64, height: 64, borderRadius: 12 }} />
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="حذف تصویر"
      onPress={onRemove}
      className="absolute -top-3.5 -left-3.5 size-10 items-center justify-center"
    >
      <View className="size-6 items-center justify-center rounded-full border border-border bg-surface">
        <Icon as={X} size={ICON_SIZE.xs} />
      </View>
    </Pressable>
  </View>
);

type ComposerToolProps = { label: string; icon: IconComponent; onPress: () => void; disabled?: boolean };

export const ComposerTool = ({ label, icon, onPress, disabled = false }: ComposerToolProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    aria-disabled={disabled}
    disabled={disabled}
    onPress={onPress}
    className="min-h-10 shrink grow flex-row-reverse items-center justify-center gap-1.5 rounded-xl border border-border bg-surface px-1"
    style={({ pressed }) => ({ opacity: disabled ? 0.5 : pressed ? 0.7 : 1 })}
  >
    <Icon as={icon} size={ICON_SIZE.sm} color="link" />
    <Text numberOfLines={1} className="shrink font-medium text-[12px]">
      {label}
    </Text>
  </Pressable>
);
