import { router } from "expo-router";
import LogOut from "lucide-react-native/icons/log-out";
import Store from "lucide-react-native/icons/store";
import { useState } from "react";
import { Pressable, View } from "react-native";
import { useAuthStore } from "@/core/session/auth-store";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { haptic } from "@/ui/haptic";
import { Icon, type IconComponent } from "@/ui/icon";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";
import { useToast } from "@/ui/toast";

type SetupAccountSheetProps = { isOpen: boolean; onOpenChange: (open: boolean) => void };

/** The two ways out of a shop's setup. */
export function SetupAccountSheet({ isOpen, onOpenChange }: SetupAccountSheetProps) {
  const toast = useToast();
  const [isLeaving, setIsLeaving] = useState(false);
  const choose = (action: () => void) => () => {
    haptic.selection();
    onOpenChange(false);
    action();
  };
  const signOut = async () => {
    try {
      await useAuthStore.getState().logout();
      router.replace("/onboarding");
    } catch {
      // Card-terminal work may still be open.
      toast.show({ type: "error", text1: "خروج از حساب انجام نشد. دوباره تلاش کنید." });
    }
  };
  return (
    <>
      <AppSheet isOpen={isOpen} onClose={() => onOpenChange(false)} title="حساب و کسب‌وکار">
        <View className="gap-2">
          <AccountRow
            icon={Store}
            label="تغییر کسب‌وکار"
            onPress={choose(() => router.push("/onboarding/select-business"))}
          />
          <AccountRow icon={LogOut} label="خروج از حساب" onPress={choose(() => setIsLeaving(true))} />
        </View>
      </AppSheet>
      <ConfirmDialog
        open={isLeaving}
        onOpenChange={setIsLeaving}
        title="خروج از حساب"
        description="آیا مطمئن هستید که می‌خواهید خارج شوید؟"
        confirmLabel="خروج"
        cancelLabel="انصراف"
        confirmTone="danger"
        onConfirm={signOut}
      />
    </>
  );
}

type AccountRowProps = { icon: IconComponent; label: string; onPress: () => void };

export const AccountRow = ({ icon, label, onPress }: AccountRowProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    onPress={onPress}
    className="min-h-14 flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface px-3 active:opacity-70"
  >
    <View className="size-10 items-center justify-center rounded-xl bg-accent-soft">
      <Icon as={icon} color="accentSoftForeground" />
    </View>
    <Text className="font-medium text-[14px]">{label}</Text>
  </Pressable>
);
