/*
 * Shows a button that opens a confirmation dialog. One isOpen flag in Details drives the dialog:
 * the opening button sets it, the close icon and the Cancel button clear it, and the dialog writes
 * its own changes back through onOpenChange. The dialog's buttons share DialogButton, which picks
 * its colours from isMain.
 */
import { Dialog } from "heroui-native/dialog";
import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { Pressable, Text, View } from "react-native";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { FONT } from "@/ui/theme/fonts";
import { FAST_DIALOG_CONTENT_ANIMATION, FAST_POPUP_OVERLAY_ANIMATION } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";

/** A sample dialog, with texts in English. */
export function Details() {
  // The dialog's background, title and description take their colours from here as inline styles,
  // while the rest of the screen uses theme class names.
  const { colors } = useTheme();
  // The dialog is controlled, so this state must also receive the changes the dialog makes itself.
  // Without onOpenChange, isOpen would stay true after such a change.
  const [isOpen, setIsOpen] = useState(false);
  const close = () => setIsOpen(false);
  return (
    <View className="flex-1 items-center justify-center bg-background">
      <Pressable accessibilityRole="button" onPress={() => setIsOpen(true)} className="p-3 active:opacity-60">
        <Text className="font-medium text-[14px] text-foreground">Open Dialog</Text>
      </Pressable>
      <Dialog isOpen={isOpen} onOpenChange={setIsOpen}>
        <Dialog.Portal>
          <Dialog.Overlay animation={FAST_POPUP_OVERLAY_ANIMATION} />
          <Dialog.Content
            animation={FAST_DIALOG_CONTENT_ANIMATION}
            style={{ backgroundColor: colors.background }}
          >
            <Pressable
              accessibilityRole="button"
              accessibilityLabel="Close"
              hitSlop={10}
              onPress={close}
              className="self-end active:opacity-60"
            >
              <Icon as={X} size={ICON_SIZE.sm} color="mutedForeground" />
            </Pressable>
            <Dialog.Title style={{ color: colors.foreground, fontFamily: FONT.medium }}>
              Confirm Action
            </Dialog.Title>
            <Dialog.Description style={{ color: colors.mutedForeground, fontFamily: FONT.regular }}>
              Are you sure you want to proceed with this action? This cannot be undone.
            </Dialog.Description>
            <View className="mt-5 flex-row justify-end gap-2">
              <DialogButton label="Cancel" onPress={close} />
              <DialogButton label="Confirm" isMain />
            </View>
          </Dialog.Content>
        </Dialog.Portal>
      </Dialog>
    </View>
  );
}

type DialogButtonProps = { label: string; isMain?: boolean; onPress?: () => void };

/**
 * isMain switches background and text colour together, so the label keeps its contrast with the
 * accent fill. When it is false, cn gets false in place of bg-accent and adds no background.
 */
function DialogButton({ label, isMain = false, onPress }: DialogButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      className={cn(
        "min-h-10 items-center justify-center rounded-xl px-4 active:opacity-70",
        isMain && "bg-accent",
      )}
    >
      <Text className={cn("font-medium text-[14px]", isMain ? "text-accent-foreground" : "text-foreground")}>
        {label}
      </Text>
    </Pressable>
  );
}
