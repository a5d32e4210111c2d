/*
 * Offers two ways to fill a form, speaking or taking photos, with example texts that suit the form
 * being filled. The texts come from `FORM_MAGIC_COPY` by `target`, and each choice is drawn by
 * `SourceTile`. The dialog keeps no state: presses only call the callbacks, and the parent decides
 * through `open` what is visible.
 */
import Camera from "lucide-react-native/icons/camera";
import Mic from "lucide-react-native/icons/mic";
import { Pressable, View } from "react-native";
import { AppButton } from "@/ui/app-button";
import { Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { MagicDialog, magicDialogText } from "./magic-dialog";
import { FORM_MAGIC_COPY, type FormMagicTarget } from "./targets";

/**
 * Choosing a source does not call `onClose`, so the parent must move on from this dialog itself in
 * `onVoice` and `onPhoto`.
 */
type FormMagicSourceDialogProps = {
  open: boolean;
  target: FormMagicTarget;
  onVoice: () => void;
  onPhoto: () => void;
  onClose: () => void;
};

/** Asks whether to fill the form from a voice note or from photos. */
export function FormMagicSourceDialog({
  open,
  target,
  onVoice,
  onPhoto,
  onClose,
}: FormMagicSourceDialogProps) {
  const { title, voiceExample, photoHint } = FORM_MAGIC_COPY[target];
  return (
    <MagicDialog open={open} onClose={onClose}>
      <Text accessibilityRole="header" className={magicDialogText.title}>
        پرکردن جادویی
      </Text>
      <Text className={`${magicDialogText.body} text-muted-foreground`}>
        {`بگویید یا عکس بدهید؛ فیلدهای ${title} خودشان پر می‌شوند و بعد خودتان ثبت می‌کنید.`}
      </Text>
      <View className="flex-row-reverse gap-2.5">
        <SourceTile icon={Mic} label="بگو" hint={voiceExample} onPress={onVoice} />
        <SourceTile icon={Camera} label="عکس بده" hint={photoHint} onPress={onPhoto} />
      </View>
      <AppButton variant="secondary" label="بستن" onPress={onClose} />
    </MagicDialog>
  );
}

type SourceTileProps = { icon: IconComponent; label: string; hint: string; onPress: () => void };

/**
 * The hint is passed twice: the visible text is cut after three lines, while `accessibilityHint`
 * carries all of it for screen readers. `flex-1` gives both tiles the same width, whatever the
 * length of their hints.
 */
function SourceTile({ icon, label, hint, onPress }: SourceTileProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityHint={hint}
      onPress={onPress}
      className="flex-1 items-end gap-2 rounded-2xl border border-border bg-surface p-3 active:bg-accent-soft"
    >
      <View className="size-10 items-center justify-center rounded-full bg-accent-soft">
        <Icon as={icon} color="accentSoftForeground" />
      </View>
      <Text className={magicDialogText.label}>{label}</Text>
      <Text numberOfLines={3} className="text-[12px] leading-[19px] text-muted-foreground">
        {hint}
      </Text>
    </Pressable>
  );
}
