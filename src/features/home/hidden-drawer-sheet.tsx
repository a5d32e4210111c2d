/*
 * Shows the hidden items in a sheet and lets the user restore them one at a time. Each row has its
 * own mutation and busy flag, so restoring one leaves the others tappable. The sheet never removes
 * a row itself: the row goes when the parent passes a list without it, after the attention queue
 * has been refetched.
 */
import Undo2 from "lucide-react-native/icons/undo-2";
import { Fragment, useState } from "react";
import { Pressable, View } from "react-native";
import type { AttentionItem } from "@/domain/home/attention-item";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { restored, useSetAttentionState } from "./attention-queries";
import { attentionTone } from "./attention-tone";
import { Hairline, HomeCard } from "./home-section";

type HiddenDrawerSheetProps = { isOpen: boolean; onClose: () => void; items: AttentionItem[] };

/** Lists the suggested improvements that the user has hidden. A tap on a suggestion returns it to the home tab. */
export function HiddenDrawerSheet({ isOpen, onClose, items }: HiddenDrawerSheetProps) {
  return (
    <AppSheet isOpen={isOpen} onClose={onClose} title="مخفی‌ها">
      {items.length === 0 ? (
        <Text className="py-8 text-center text-muted-foreground">موردی مخفی نیست</Text>
      ) : (
        <HomeCard>
          {items.map((item, index) => (
            <Fragment key={item.key}>
              {index > 0 ? <Hairline /> : null}
              <HiddenRow item={item} />
            </Fragment>
          ))}
        </HomeCard>
      )}
    </AppSheet>
  );
}

function HiddenRow({ item: { key, title, severity } }: { item: AttentionItem }) {
  const { colors } = useTheme();
  const { mutateAsync } = useSetAttentionState();
  // Disables the row from the tap until the attempt ends, so a second tap cannot send the same
  // change again.
  const [isRestoring, setIsRestoring] = useState(false);
  const restore = async () => {
    setIsRestoring(true);
    try {
      // This resolves only after the mutation's `onSuccess` has waited for the refetch, so the
      // success haptic comes when the lanes have had their chance to update, not just when the
      // server has answered.
      await mutateAsync(restored(key));
      haptic.success();
    } catch {
      // The mutation's own `onError` already shows the message, so only the haptic is added here.
      // Catching the error also keeps the rejected promise from going unhandled.
      haptic.error();
    } finally {
      // Runs after a failure too, so the user can tap the row again. After a success the row may
      // already be gone, and React then ignores the update.
      setIsRestoring(false);
    }
  };
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      accessibilityHint="برگردان"
      disabled={isRestoring}
      onPress={restore}
      className="min-h-[52px] flex-row-reverse items-center gap-3 px-4 py-3 active:opacity-60 disabled:opacity-50"
    >
      <View className="size-2 rounded-full" style={{ backgroundColor: attentionTone(severity, colors) }} />
      <Text numberOfLines={2} className="min-w-0 flex-1 font-num-medium">
        {title}
      </Text>
      <Icon as={Undo2} size={ICON_SIZE.sm} color="link" />
      <Text className="font-medium text-[13px] text-link">برگردان</Text>
    </Pressable>
  );
}
