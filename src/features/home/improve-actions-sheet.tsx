/*
 * Offers to snooze or hide the given item, and sends either choice as a change of its attention
 * state. Both go through one function that closes the sheet, waits for the mutation and then shows
 * a toast with an undo button. Undo works from the key in the change, so it does not need the item
 * that the sheet has let go by then.
 */
import Clock from "lucide-react-native/icons/clock";
import EyeOff from "lucide-react-native/icons/eye-off";
import { ATTENTION_SNOOZE_DAYS } from "@/domain/home/attention-contract";
import type { AttentionItem } from "@/domain/home/attention-item";
import { faNumber } from "@/domain/text/fa-number";
import { haptic, withImpact } from "@/ui/haptic";
import { ActionRows } from "@/ui/sheet/action-rows";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";
import { Toast } from "@/ui/toast";
import { type AttentionStateChange, restored, useSetAttentionState } from "./attention-queries";
import { trackHome } from "./track-home";

const DAY_MS = 86_400_000;
const TOAST_MS = 5000;
const DAYS = faNumber(ATTENTION_SNOOZE_DAYS);

type ImproveActionsSheetProps = { item: AttentionItem | null; onClose: () => void };

/** Lets the user snooze or hide a suggested improvement to the shop. */
export function ImproveActionsSheet({ item, onClose }: ImproveActionsSheetProps) {
  const { mutateAsync } = useSetAttentionState();

  // Ignore the error here, because `useSetAttentionState` already shows it.
  const undo = (key: string) => mutateAsync(restored(key)).catch(() => {});
  const send = async (change: AttentionStateChange, doneText: string) => {
    // The sheet closes before the request is sent, so the outcome is told by haptics and the
    // toast. A failure returns early, because there is nothing to undo.
    onClose();
    try {
      await mutateAsync(change);
    } catch {
      haptic.error();
      return;
    }
    haptic.success();
    Toast.show({
      type: "info",
      text1: doneText,
      duration: TOAST_MS,
      action: {
        label: "برگردان",
        onPress: withImpact(() => undo(change.key)),
      },
    });
  };

  const snooze = ({ key }: AttentionItem) => {
    // Tracked before the request, so the event records the choice even if saving it fails.
    trackHome("home_improve_snooze", { key });
    // Counts full 24-hour days from this moment, not up to a midnight. Two days, for example,
    // would add 172,800,000 ms and end at the same UTC time of day.
    const snoozedUntil = new Date(Date.now() + ATTENTION_SNOOZE_DAYS * DAY_MS).toISOString();
    void send({ key, snoozedUntil }, `تا ${DAYS} روز آینده نمایش داده نمی‌شود`);
  };
  const hide = ({ key }: AttentionItem) => {
    trackHome("home_improve_hide", { key });
    void send({ key, hidden: true }, "به مخفی‌ها منتقل شد");
  };

  // `item` is null while the sheet is closed, so the title and both rows have to cope without one.
  return (
    <AppSheet
      isOpen={item !== null}
      onClose={onClose}
      titleContent={
        <Text numberOfLines={1} className="font-num text-center text-[13px] text-muted-foreground">
          {item?.title}
        </Text>
      }
    >
      <ActionRows
        rows={[
          { icon: Clock, label: `بعداً (${DAYS} روز)`, onPress: () => item && snooze(item) },
          { icon: EyeOff, label: "مخفی کن", onPress: () => item && hide(item) },
        ]}
      />
    </AppSheet>
  );
}
