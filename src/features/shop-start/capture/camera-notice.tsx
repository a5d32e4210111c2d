/*
 * Fills the place of the camera preview while it cannot be shown. Waiting gives a spinner; each
 * other state gives a text and one button whose action fits the cause: ask again, open the phone's
 * settings or pick from the gallery.
 */
import { ActivityIndicator, View } from "react-native";
import type { CameraAccess } from "@/media/scan/camera-access";
import { AppButton } from "@/ui/app-button";
import { withImpact } from "@/ui/haptic";
import { openPhoneSettings } from "@/ui/phone-settings";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type CameraNoticeProps = {
  access: Exclude<CameraAccess, "granted"> | "pending";
  onAsk: () => void;
  onPickFromGallery: () => void;
};

/** Shown instead of the camera preview: a spinner, or the reason why there is no preview and a way to continue. */
export function CameraNotice({ access, onAsk, onPickFromGallery }: CameraNoticeProps) {
  const { colors } = useTheme();
  if (access === "pending") {
    return (
      <View className="flex-1 items-center justify-center gap-3">
        <ActivityIndicator color={colors.accent} />
        <Text className="text-muted-foreground">دوربین آماده می‌شود…</Text>
      </View>
    );
  }
  // `pending` has returned above, so `access` is one of these three keys. A state added to
  // `CameraAccess` needs its own entry here, or the lookup no longer passes the type check.
  const { text, label, onPress } = {
    ask: { text: "برای عکس گرفتن، اجازهٔ دوربین لازم است.", label: "اجازه بده", onPress: onAsk },
    blocked: {
      text: "اجازهٔ دوربین بسته است. از تنظیمات گوشی بازش کن، یا از گالری عکس بیاور.",
      label: "باز کردن تنظیمات",
      onPress: openPhoneSettings,
    },
    unavailable: {
      text: "دوربین این دستگاه در دسترس نیست. از گالری عکس بیاور.",
      label: "انتخاب از گالری",
      onPress: onPickFromGallery,
    },
  }[access];
  return (
    <View className="flex-1 items-center justify-center gap-4 px-10">
      <Text className="text-center text-[15px]">{text}</Text>
      <AppButton label={label} onPress={withImpact(onPress)} />
    </View>
  );
}
