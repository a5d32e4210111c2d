import { Stack } from "expo-router";
import { useState } from "react";
import { Pressable } from "react-native";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { HeaderBackButton } from "@/ui/header-back-button";
import { MobileScreenHeader } from "@/ui/screen-header";
import { Text } from "@/ui/text";
import { useSafeBack } from "@/ui/use-safe-back";

type EditorHeaderProps = {
  title: string;
  onSaveDraft?: () => void;
  canSave?: boolean;
  /** Leaving then asks first. */
  isChanged?: boolean;
};

export function EditorHeader({ title, onSaveDraft, canSave = false, isChanged = false }: EditorHeaderProps) {
  const leave = useSafeBack("/(tabs)/manage");
  const [asksToLeave, setAsksToLeave] = useState(false);
  return (
    <>
      <Stack.Screen options={{ title }} />
      <MobileScreenHeader
        title={title}
        rightAction={<HeaderBackButton onPress={() => (isChanged ? setAsksToLeave(true) : leave())} />}
        leftAction={onSaveDraft ? <DraftButton disabled={!canSave} onPress={onSaveDraft} /> : null}
      />
      <ConfirmDialog
        open={asksToLeave}
        onOpenChange={setAsksToLeave}
        title="خروج از صفحه"
        description="فاکتور ذخیره نشده است و آنچه نوشته‌اید از بین می‌رود. خارج می‌شوید؟"
        onConfirm={leave}
      />
    </>
  );
}

const DraftButton = ({ disabled, onPress }: { disabled: boolean; onPress: () => void }) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel="ذخیره پیش‌نویس"
    aria-disabled={disabled}
    disabled={disabled}
    hitSlop={4}
    onPress={onPress}
    className="h-10 justify-center rounded-xl bg-accent-soft px-3 active:opacity-75"
    style={disabled && { opacity: 0.45 }}
  >
    <Text className="font-medium text-[13px] text-accent-soft-foreground">پیش‌نویس</Text>
  </Pressable>
);
