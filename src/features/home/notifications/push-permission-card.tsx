/*
 * Decides whether to invite the user to turn on push notifications, and draws that invitation. The
 * hook works out one of three states from the system permission and a stored dismissal, and the
 * component turns that state into texts and a button. The state is read again whenever the app
 * returns to the foreground, because the permission can be changed in the system settings
 * meanwhile.
 */
import AsyncStorage from "@react-native-async-storage/async-storage";
import Bell from "lucide-react-native/icons/bell";
import BellOff from "lucide-react-native/icons/bell-off";
import X from "lucide-react-native/icons/x";
import { useEffect, useState } from "react";
import { Pressable, View } from "react-native";
import { onForeground } from "@/core/on-foreground";
import {
  getPushPermissionStatus,
  isPushAvailable,
  registerDeviceForPush,
  requestPushPermission,
} from "@/core/reports/push";
import { AppButton } from "@/ui/app-button";
import { haptic, withImpact } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { openPhoneSettings } from "@/ui/phone-settings";
import { Text } from "@/ui/text";
import { useIsMounted } from "@/ui/use-is-mounted";

/** Stored per phone, not per user. */
const DISMISSED_KEY = "notifications-permission-card-dismissed";

type CardState = "hidden" | "ask" | "denied";

const TEXTS = {
  ask: {
    icon: Bell,
    title: "باخبر شدن از سفارش‌های جدید",
    text: "با فعال‌سازی اعلان‌ها، سفارش و رسید جدید بلافاصله روی گوشی شما می‌آید.",
    button: "فعال‌سازی اعلان‌ها",
  },
  denied: {
    icon: BellOff,
    title: "اعلان پوش غیرفعال است",
    text: "برای دریافت اعلان پوش، اجازه اعلان را از تنظیمات سیستم فعال کنید.",
    button: "باز کردن تنظیمات سیستم",
  },
};

/**
 * A dismissal outranks the permission, so a user who closed the card sees neither the "ask" nor
 * the "denied" version again while the flag is stored. With no dismissal, "undetermined" gives
 * "ask", "denied" stays "denied", and any other status hides the card.
 */
async function readState(): Promise<CardState> {
  if (!isPushAvailable()) return "hidden";
  const [status, dismissed] = await Promise.all([
    getPushPermissionStatus(),
    AsyncStorage.getItem(DISMISSED_KEY),
  ]);
  if (dismissed === "1") return "hidden";
  if (status === "undetermined") return "ask";
  return status === "denied" ? "denied" : "hidden";
}

/** State and handlers of the card that asks the user to allow push notifications. */
export function usePushPermissionCard() {
  // Starts hidden so that the card doesn't flash up before the asynchronous read has finished.
  const [state, setState] = useState<CardState>("hidden");
  const isMounted = useIsMounted();
  useEffect(() => {
    // A failed read is swallowed and leaves the card as it was. The mounted check drops a result
    // that arrives after the screen has closed.
    const read = () =>
      readState()
        .then((now) => isMounted() && setState(now))
        .catch(() => {});
    void read();
    return onForeground(read);
  }, [isMounted]);
  return {
    state,
    onEnable: async () => {
      haptic.impact();
      // A refusal turns the card into its "denied" version, whose button opens the system settings
      // instead of asking again. The device is registered only after permission is granted, and
      // the card doesn't wait for that.
      if (!(await requestPushPermission())) {
        setState("denied");
        return;
      }
      setState("hidden");
      haptic.success();
      void registerDeviceForPush();
    },
    onOpenSettings: withImpact(openPhoneSettings),
    onDismiss: () => {
      haptic.selection();
      // Hides the card before the write finishes. If the write fails, the next read can bring the
      // card back.
      setState("hidden");
      AsyncStorage.setItem(DISMISSED_KEY, "1").catch(() => {});
    },
  };
}

export function PushPermissionCard({
  state,
  onEnable,
  onOpenSettings,
  onDismiss,
}: ReturnType<typeof usePushPermissionCard>) {
  if (state === "hidden") return null;
  const { icon, title, text, button } = TEXTS[state];
  return (
    <View className="mt-4 gap-3 rounded-2xl border border-border bg-surface p-4">
      <View className="flex-row-reverse items-start gap-3">
        <View className="size-10 items-center justify-center rounded-xl bg-accent-soft">
          <Icon as={icon} color="accentSoftForeground" />
        </View>
        <View className="min-w-0 flex-1">
          <Text className="font-bold text-[15px]">{title}</Text>
          <Text className="text-[13px] text-muted-foreground">{text}</Text>
        </View>
        <Pressable accessibilityRole="button" accessibilityLabel="بستن" hitSlop={10} onPress={onDismiss}>
          <Icon as={X} size={ICON_SIZE.sm} color="mutedForeground" />
        </Pressable>
      </View>
      <AppButton label={button} onPress={state === "ask" ? onEnable : onOpenSettings} />
    </View>
  );
}
