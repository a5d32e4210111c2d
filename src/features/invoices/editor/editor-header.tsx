/*
 * Draws the header shared by the invoice form and the screen shown in its place, and guards the
 * way out. The back button goes through `useFormExit`, whose question is rendered next to the
 * header.
 */
import { Stack } from "expo-router";
import { AppButton } from "@/ui/app-button";
import { useFormExit } from "@/ui/form/use-form-exit";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader } from "@/ui/header/screen-header";

type EditorHeaderProps = {
  title: string;
  /**
   * If omitted, no draft button appears.
   */
  onSaveDraft?: () => void;
  /**
   * Defaults to false, so passing `onSaveDraft` alone gives a disabled button.
   */
  canSave?: boolean;
  /** If true, the user has to confirm leaving the screen. */
  isUnsaved?: boolean;
  /**
   * While true, the back button is disabled and the exit guard is told that the form is busy.
   */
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
        leftAction={
          onSaveDraft ? (
            <AppButton
              variant="outline"
              label="پیش‌نویس"
              accessibilityLabel="ذخیره پیش‌نویس"
              disabled={!canSave}
              onPress={onSaveDraft}
              className="min-h-10 px-3"
            />
          ) : null
        }
      />
      {exit.question}
    </>
  );
}
