import { Stack } from "expo-router";
import { Pressable } from "react-native";
import { useFormExit } from "@/ui/form/use-form-exit";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader } from "@/ui/header/screen-header";
import { Text } from "@/ui/text";

type EditorHeaderProps = {
  title: string;
  onSaveDraft?: () => void;
  canSave?: boolean;
  /** Leaving then asks first. */
  isUnsaved?: boolean;
  isSaving?: boolean;
};

export function EditorHeader(props: EditorHeaderProps) {
  const { title, onSaveDraft, canSave = false, isUnsaved = false, isSaving } = props;
  const exit = useFormExit({
    isUnsaved,
    isBusy: isSaving,
    words: { description: "فاکتور ذخیره نشده است و آنچه نوشته‌اید از بین می‌رود. خارج می‌شوید؟" },
    fallback: "/(tabs)/manage",
  });
  return (
    <>
      <Stack.Screen options={{ title }} />
      <MobileScreenHeader
        title={title}
        rightAction={<HeaderBackButton onPress={exit.close} disabled={isSaving} />}
        leftAction={onSaveDraft ? <DraftButton disabled={!canSave} onPress={onSaveDraft} /> : null}
      />
      {exit.question}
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
