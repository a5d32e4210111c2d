import type { ReactNode } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import type { FormExit } from "@/ui/form/use-form-exit";
import {
  MobileScreenHeader,
  MobileScreenHeaderCloseAction,
  MobileScreenHeaderPrimaryAction,
} from "@/ui/header/screen-header";
import { KeyboardAwareScrollView } from "@/ui/keyboard";
import { Later } from "@/ui/later";
import { useBlockParentSwipeBack } from "@/ui/use-block-parent-swipe-back";
import { FINANCE_ROUTES } from "../core/routes";
import { FormAlert, FormAlertsProvider, useFormAlerts } from "../kit/form-alerts";

type RecordFormPageProps = {
  title: string;
  /** For screen readers; the button itself reads "ثبت". */
  recordLabel: string;
  onRecord: () => void;
  isRecording: boolean;
  isRecordDisabled?: boolean;
  exit: FormExit;
  /** Why the last attempt failed, or why nothing can be recorded. */
  banner?: string | null;
  children: ReactNode;
  /** Renders an element that floats over the bottom of the form, which leaves room for it. */
  floating?: (bottomOffset: number) => ReactNode;
};

/**
 * Options for `useFormExit`: the question that is asked before typed input is lost, and the screen to open if there is
 * no previous screen. `place` is where the user can see whether the document was recorded.
 */
export const recordFormExit = ({ isInDoubt }: { isInDoubt: boolean }, place = "فعالیت اخیر") => ({
  words: {
    title: "خروج بدون ثبت؟",
    description: isInDoubt
      ? `شاید ثبت شده باشد؛ ${place} را ببینید.`
      : "آنچه وارد کرده‌اید ثبت نشده و از بین می‌رود.",
    confirmLabel: "خروج",
    cancelLabel: "ادامه",
    dismissible: false,
  },
  fallback: FINANCE_ROUTES.home,
});

/** The layout of all forms that record a document. */
export function RecordFormPage({
  title,
  recordLabel,
  onRecord,
  isRecording,
  isRecordDisabled = false,
  exit,
  banner,
  children,
  floating,
}: RecordFormPageProps) {
  const bottomInset = useSafeAreaInsets().bottom;
  const { alerts, scroller, content, reveal } = useFormAlerts();
  useBlockParentSwipeBack();
  return (
    <View className="flex-1 bg-background">
      <MobileScreenHeader
        title={title}
        sideSlotWidth={72}
        leftAction={
          <MobileScreenHeaderPrimaryAction
            label="ثبت"
            accessibilityLabel={recordLabel}
            loading={isRecording}
            disabled={isRecording || isRecordDisabled}
            onPress={() => {
              onRecord();
              reveal();
            }}
          />
        }
        rightAction={
          <MobileScreenHeaderCloseAction
            accessibilityLabel="بستن"
            disabled={isRecording}
            onPress={exit.close}
          />
        }
      />
      <KeyboardAwareScrollView
        ref={scroller}
        bottomOffset={24}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        contentContainerStyle={{ padding: 16, paddingBottom: bottomInset + (floating ? 100 : 32) }}
      >
        <FormAlertsProvider value={alerts}>
          <View ref={content} collapsable={false} className="gap-5">
            {banner ? (
              <View className="rounded-xl border border-warning bg-surface p-3">
                <FormAlert text={banner} />
              </View>
            ) : null}
            {children}
          </View>
        </FormAlertsProvider>
      </KeyboardAwareScrollView>
      <Later>{floating?.(bottomInset + 20)}</Later>
      {exit.question}
    </View>
  );
}
