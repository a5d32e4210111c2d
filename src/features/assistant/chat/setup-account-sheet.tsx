import { router } from "expo-router";
import LogOut from "lucide-react-native/icons/log-out";
import Store from "lucide-react-native/icons/store";
import { useState } from "react";
import { signOut } from "@/features/sign-in/sign-out";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { haptic } from "@/ui/haptic";
import { ActionRows } from "@/ui/sheet/action-rows";
import { AppSheet } from "@/ui/sheet/app-sheet";

type SetupAccountSheetProps = { isOpen: boolean; onOpenChange: (open: boolean) => void };

/** Lets the user leave a shop's setup without finishing it, by switching to another business or signing out. */
export function SetupAccountSheet({ isOpen, onOpenChange }: SetupAccountSheetProps) {
  const [isLeaving, setIsLeaving] = useState(false);
  const choose = (action: () => void) => () => {
    haptic.selection();
    onOpenChange(false);
    action();
  };
  return (
    <>
      <AppSheet isOpen={isOpen} onClose={() => onOpenChange(false)} title="حساب و کسب‌وکار">
        <ActionRows
          rows={[
            {
              icon: Store,
              label: "تغییر کسب‌وکار",
              onPress: choose(() => router.push("/onboarding/select-business")),
            },
            { icon: LogOut, label: "خروج از حساب", onPress: choose(() => setIsLeaving(true)) },
          ]}
        />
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
