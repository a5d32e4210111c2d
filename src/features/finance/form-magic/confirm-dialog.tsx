/*
 * Asks the user to confirm a voice note or a set of photos before it is sent. The outer component
 * decides whether the dialog is open and narrows the source to a non-null one; the inner one picks
 * the preview, the question and the button labels from the kind of source. It holds no state, so
 * each action goes back to the caller through a callback.
 */
import CircleAlert from "lucide-react-native/icons/circle-alert";
import { View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { AppButton } from "@/ui/app-button";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { MagicDialog, magicDialogText } from "./magic-dialog";
import { PagesPreview } from "./pages-preview";
import { type FormMagicSource, pagesOf } from "./source";
import { VoicePreview } from "./voice-preview";

type FormMagicConfirmDialogProps = {
  open: boolean;
  /**
   * Null closes the dialog even while open is true. This happens when the last photo is removed,
   * since the flow then drops the source but stays in its "confirm" phase.
   */
  source: FormMagicSource | null;
  error: string | null;
  preparing: boolean;
  onSend: () => void;
  onRetake: () => void;
  onCancel: () => void;
  onAddPage: () => void;
  /**
   * A zero-based index into the images of the source, not a page number.
   */
  onRemovePage: (position: number) => void;
  onRotatePage: (position: number) => void;
};

/** Shows the photos or voice note before they are sent and, after a failed attempt, its error. */
export function FormMagicConfirmDialog({ open, source, onCancel, ...content }: FormMagicConfirmDialogProps) {
  return (
    // A tap outside must not discard the photos of a long bill.
    <MagicDialog open={open && source !== null} onClose={onCancel} dismissible={source?.kind !== "PHOTO"}>
      {source ? <Content source={source} onCancel={onCancel} {...content} /> : null}
    </MagicDialog>
  );
}

/**
 * Makes source non-null, so the content can read its kind without further checks.
 */
type ContentProps = Omit<FormMagicConfirmDialogProps, "open" | "source"> & { source: FormMagicSource };

function Content({
  source,
  error,
  preparing,
  onSend,
  onRetake,
  onCancel,
  onAddPage,
  onRemovePage,
  onRotatePage,
}: ContentProps) {
  const images = pagesOf(source);
  // Besides choosing the preview, this limits the empty check on the send button to photos. The
  // key on VoicePreview remounts it for a new recording, so state from the previous one is not
  // carried over.
  const isPhoto = source.kind === "PHOTO";
  return (
    <>
      <Text accessibilityRole="header" className={magicDialogText.title}>
        {questionOf(source)}
      </Text>
      {isPhoto ? (
        <PagesPreview
          images={images}
          onAdd={onAddPage}
          onRemove={onRemovePage}
          onRotate={onRotatePage}
          preparing={preparing}
        />
      ) : (
        <VoicePreview key={source.uri} uri={source.uri} durationMs={source.durationMs} />
      )}
      {error ? (
        <View
          accessibilityLiveRegion="polite"
          className="flex-row-reverse items-center gap-2 rounded-xl border border-warning bg-surface p-3"
        >
          <Icon as={CircleAlert} color="warningText" />
          <Text className={`${magicDialogText.body} flex-1`}>{error}</Text>
        </View>
      ) : null}
      <Text className={`${magicDialogText.body} text-muted-foreground`}>
        چیزی ثبت نمی‌شود؛ فقط فرم پر می‌شود.
      </Text>
      <View className="flex-row-reverse gap-2.5">
        <AppButton
          className="flex-1"
          label={error ? "ارسال دوباره" : "ارسال"}
          disabled={preparing || (isPhoto && images.length === 0)}
          onPress={onSend}
        />
        <AppButton
          variant="secondary"
          className="flex-1"
          label={isPhoto ? "شروع از نو" : "ضبط دوباره"}
          onPress={onRetake}
        />
      </View>
      <TextLink tone="plain" label="انصراف" onPress={onCancel} />
    </>
  );
}

/**
 * Returning early for a voice note narrows the type, which makes images available below. Three
 * photos give the plural question with the number, one photo the singular without it.
 */
function questionOf(source: FormMagicSource): string {
  if (source.kind === "VOICE") return "این صدا برای پر کردن فرم ارسال شود؟";
  const { length } = source.images;
  return length > 1
    ? `این ${faNumber(length)} عکس برای پر کردن فرم ارسال شوند؟`
    : "این عکس برای پر کردن فرم ارسال شود؟";
}
