import { Pressable } from "react-native";
import { HeaderBackButton } from "@/ui/header-back-button";
import { MobileScreenHeader } from "@/ui/screen-header";
import { Text } from "@/ui/text";
import { useSafeBack } from "@/ui/use-safe-back";

type EditorHeaderProps = { title: string; onSaveDraft?: () => void; canSave?: boolean };

export function EditorHeader({ title, onSaveDraft, canSave = false }: EditorHeaderProps) {
  const goBack = useSafeBack("/(tabs)/manage");
  return (
    <MobileScreenHeader
      title={title}
      rightAction={<HeaderBackButton onPress={goBack} />}
      leftAction={
        onSaveDraft ? (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel="ذخیره پیش‌نویس"
            aria-disabled={!canSave}
            disabled={!canSave}
            hitSlop={4}
            onPress={onSaveDraft}
            className="h-10 justify-center rounded-xl bg-accent-soft px-3 active:opacity-75"
            style={!canSave && { opacity: 0.45 }}
          >
            <Text className="font-medium text-[13px] text-accent-soft-foreground">پیش‌نویس</Text>
          </Pressable>
        ) : null
      }
    />
  );
}
