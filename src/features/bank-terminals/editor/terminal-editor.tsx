import CircleCheck from "lucide-react-native/icons/circle-check";
import { useRef } from "react";
import { View } from "react-native";
import type { BankTerminal } from "@/domain/terminals/records";
import { FormPageHeader } from "@/ui/form/form-page-header";
import { useFormExit } from "@/ui/form/use-form-exit";
import { MobileScreenHeaderCloseAction, MobileScreenHeaderPrimaryAction } from "@/ui/header/screen-header";
import { Icon } from "@/ui/icon";
import type { KeyboardAwareScrollViewRef } from "@/ui/keyboard";
import { Text } from "@/ui/text";
import { useDoubleTapGuard } from "@/ui/use-double-tap-guard";
import { tm } from "../kit/messages";
import { TerminalFeedback } from "../kit/terminal-feedback";
import { TerminalPage } from "../kit/terminal-page";
import { TerminalButton } from "../kit/terminal-parts";
import { TerminalFields } from "./terminal-fields";
import { useTerminalEditor } from "./use-terminal-editor";

/** Registers or edits a card terminal. Stays open after saving, so that the user can test the connection. */
export function TerminalEditor({ terminal }: { terminal?: BankTerminal }) {
  const page = useRef<KeyboardAwareScrollViewRef>(null);
  const editor = useTerminalEditor(terminal);
  const saveEvents = useDoubleTapGuard();
  const exit = useFormExit({
    isUnsaved: editor.isChanged,
    isBusy: editor.isSaving,
    fallback: "/bank-terminals",
  });
  return (
    <View className="flex-1 bg-background">
      <FormPageHeader
        title={editor.terminal ? tm.edit : "کارتخوان جدید"}
        secondaryAction={<MobileScreenHeaderCloseAction accessibilityLabel={tm.close} onPress={exit.close} />}
        primaryAction={
          // The user has just tapped the edit button at this position, so ignore the second tap of a double tap.
          <View pointerEvents={saveEvents}>
            <MobileScreenHeaderPrimaryAction
              label="ذخیره"
              accessibilityLabel="ذخیره کارتخوان"
              disabled={editor.busy}
              loading={editor.busy}
              onPress={() => {
                page.current?.scrollTo({ y: 0, animated: true });
                editor.save();
              }}
            />
          </View>
        }
      />
      <TerminalPage ref={page}>
        <TerminalFeedback error={editor.error} />
        {editor.reloadChoices ? <TerminalButton label={tm.retry} onPress={editor.reloadChoices} /> : null}
        {editor.isSaved ? <SavedNote /> : null}
        <TerminalFields editor={editor} />
      </TerminalPage>
      {exit.question}
    </View>
  );
}

function SavedNote() {
  return (
    <View
      accessibilityLiveRegion="polite"
      className="flex-row-reverse items-center gap-2 rounded-2xl bg-accent-soft p-3"
    >
      <Icon as={CircleCheck} color="accentSoftForeground" />
      <Text className="flex-1 text-accent-soft-foreground">
        کارتخوان ذخیره شد. با «بررسی اتصال» ببینید گوشی به آن وصل می‌شود یا نه. اگر در فروش دیده نمی‌شود، در
        تنظیمات، «روش‌های پرداخت»، «کارتخوان» را برای «اپلیکیشن موبایل» روشن کنید.
      </Text>
    </View>
  );
}
