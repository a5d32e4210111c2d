import CameraIcon from "lucide-react-native/icons/camera";
import Flashlight from "lucide-react-native/icons/flashlight";
import Pause from "lucide-react-native/icons/pause";
import X from "lucide-react-native/icons/x";
import type { ReactNode } from "react";
import { ActivityIndicator, Keyboard, Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { withImpact } from "@/ui/haptic";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { openPhoneSettings } from "@/ui/phone-settings";
import { Text } from "@/ui/text";
import type { CameraAccess } from "./camera-access";

const WHITE = "#FFFFFF";
const GOLD = "#FFD700";

function Pill({ children, text }: { children: ReactNode; text: string }) {
  return (
    <View className="flex-row-reverse items-center gap-2 rounded-full bg-black/65 px-4 py-2">
      {children}
      <Text className="text-[13px] text-white">{text}</Text>
    </View>
  );
}

const CENTRED = "absolute inset-0 items-center justify-center gap-3";

/** Shown instead of the live picture while camera access is being checked, or if it is missing. */
export function MissingCamera({ access }: { access: CameraAccess | "pending" }) {
  if (access === "granted") return null;
  return access === "pending" ? <PreparingCamera /> : <NoPermission />;
}

function PreparingCamera() {
  return (
    <View className={CENTRED}>
      <Pill text="در حال آماده‌سازی دوربین">
        <ActivityIndicator size="small" color={WHITE} />
      </Pill>
    </View>
  );
}

function NoPermission() {
  return (
    <View className={CENTRED}>
      <Pill text="دسترسی دوربین فعال نیست">
        <Icon as={CameraIcon} size={ICON_SIZE.sm} color={WHITE} />
      </Pill>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="باز کردن تنظیمات برای اجازه دوربین"
        onPress={withImpact(openPhoneSettings)}
        className="min-h-11 justify-center rounded-xl border border-white/70 px-4 active:opacity-70"
      >
        <Text className="font-medium text-[13px] text-white">باز کردن تنظیمات</Text>
      </Pressable>
    </View>
  );
}

/** Covers a paused pane. Closes the keyboard when tapped, in case the pane is paused because the keyboard is open. */
export function PausedCover() {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="ادامه اسکن"
      onPress={() => Keyboard.dismiss()}
      className={CENTRED}
    >
      <Pill text="اسکن موقتاً متوقف است">
        <Icon as={Pause} size={ICON_SIZE.sm} color={WHITE} />
      </Pill>
    </Pressable>
  );
}

type CornerButtonProps = {
  label: string;
  icon: IconComponent;
  color?: string;
  corner: "left" | "right";
  onPress: () => void;
};

function CornerButton({ label, icon, color = WHITE, corner, onPress }: CornerButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      hitSlop={6}
      onPress={onPress}
      className={cn(
        "absolute top-2.5 size-9 items-center justify-center rounded-full bg-black/55 active:opacity-70",
        corner === "left" ? "left-2.5" : "right-2.5",
      )}
    >
      <Icon as={icon} size={ICON_SIZE.md} color={color} />
    </Pressable>
  );
}

export function TorchButton({ isOn, onPress }: { isOn: boolean; onPress: () => void }) {
  return (
    <CornerButton
      corner="left"
      label={isOn ? "خاموش کردن چراغ" : "روشن کردن چراغ"}
      icon={Flashlight}
      color={isOn ? GOLD : WHITE}
      onPress={onPress}
    />
  );
}

export const CloseButton = ({ onPress }: { onPress: () => void }) => (
  <CornerButton corner="right" label="بستن اسکنر" icon={X} onPress={onPress} />
);
