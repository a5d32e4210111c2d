import { type QueryKey, useQueryClient } from "@tanstack/react-query";
import { Stack, useNavigation } from "expo-router";
import { type ReactNode, useRef, useState } from "react";
import { View } from "react-native";
import { KeyboardAwareScrollView } from "react-native-keyboard-controller";
import { logError } from "@/core/log";
import { refreshed } from "@/core/refreshed";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { FormPageHeader } from "@/ui/form-page-header";
import { MobileScreenHeaderCloseAction, MobileScreenHeaderPrimaryAction } from "@/ui/screen-header";
import { useToast } from "@/ui/toast";
import { useSafeBack } from "@/ui/use-safe-back";

type FormFrameProps = {
  title: string;
  closeLabel: string;
  saveLabel: string;
  /** Closing a changed form asks first, with this text. */
  isChanged: boolean;
  leaveText: string;
  /** What keeps the form from being saved, in the user's words. */
  problem?: string;
  /** Has told the user of its failure when it rejects. */
  save: () => Promise<unknown>;
  /** The lists that the user returns to: they are fresh before the form closes. */
  listsKey: QueryKey;
  /** What the console says of a failed save. */
  failureLog: string;
  leaveAfterMs?: number;
  children: ReactNode;
  /** Stays in its place over the scrolling form. */
  floating?: ReactNode;
};

/** A full-screen form for one record: it closes once it is saved, and keeps what was typed until then. */
export function FormFrame({
  title,
  closeLabel,
  saveLabel,
  isChanged,
  leaveText,
  problem,
  save,
  listsKey,
  failureLog,
  leaveAfterMs = 0,
  children,
  floating,
}: FormFrameProps) {
  const leave = useSafeBack();
  const navigation = useNavigation();
  const client = useQueryClient();
  const toast = useToast();
  const [asksToLeave, setAsksToLeave] = useState(false);
  const [isSaving, setIsSaving] = useState(false);
  // Two presses can come before the next drawing.
  const isBusy = useRef(false);
  const setBusy = (busy: boolean) => {
    isBusy.current = busy;
    setIsSaving(busy);
  };

  const pressSave = async () => {
    if (isBusy.current) return;
    if (problem) {
      toast.show({ type: "error", text1: "خطا", text2: problem });
      return;
    }
    setBusy(true);
    try {
      await save();
      await refreshed([client.refetchQueries({ queryKey: listsKey })]);
    } catch (error) {
      logError(failureLog, error);
      setBusy(false);
      return;
    }
    setTimeout(() => {
      // The user may have left already, or gone on to another screen.
      if (navigation.isFocused()) leave();
      else setBusy(false);
    }, leaveAfterMs);
  };

  return (
    <View className="flex-1 bg-background">
      <Stack.Screen options={{ title }} />
      <FormPageHeader
        title={title}
        secondaryAction={
          <MobileScreenHeaderCloseAction
            accessibilityLabel={closeLabel}
            iconSize={18}
            onPress={() => (isChanged ? setAsksToLeave(true) : leave())}
          />
        }
        primaryAction={
          <MobileScreenHeaderPrimaryAction
            label="ذخیره"
            accessibilityLabel={saveLabel}
            disabled={isSaving}
            loading={isSaving}
            onPress={pressSave}
          />
        }
      />
      <KeyboardAwareScrollView
        bottomOffset={24}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={FORM_PADDING}
      >
        {children}
      </KeyboardAwareScrollView>
      {floating}
      <ConfirmDialog
        open={asksToLeave}
        onOpenChange={setAsksToLeave}
        title="خروج از صفحه"
        description={leaveText}
        onConfirm={leave}
      />
    </View>
  );
}

const FORM_PADDING = { padding: 16, gap: 16 };
