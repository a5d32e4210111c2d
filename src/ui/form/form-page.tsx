import { Stack } from "expo-router";
import type { ReactNode, Ref } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { MobileScreenHeaderCloseAction, MobileScreenHeaderPrimaryAction } from "../header/screen-header";
import { KeyboardAwareScrollView, type KeyboardAwareScrollViewRef } from "../keyboard";
import { FormPageHeader } from "./form-page-header";
import type { FormExit } from "./use-form-exit";

type FormPageProps = {
  title: string;
  closeLabel: string;
  saveLabel: string;
  onSave: () => void;
  isSaving: boolean;
  /** The user may view the record but not change it: the save button is disabled. */
  isReadOnly?: boolean;
  exit: FormExit;
  scroller?: Ref<KeyboardAwareScrollViewRef>;
  children: ReactNode;
  /** Shown on top of the form, such as a floating button. Does not scroll with the form. */
  floating?: ReactNode;
};

/** A full-screen form for one record. */
export function FormPage({
  title,
  closeLabel,
  saveLabel,
  onSave,
  isSaving,
  isReadOnly = false,
  exit,
  scroller,
  children,
  floating,
}: FormPageProps) {
  const { bottom } = useSafeAreaInsets();
  return (
    <View className="flex-1 bg-background">
      <Stack.Screen options={{ title }} />
      <FormPageHeader
        title={title}
        // About the width of the save button. Keeps a long title off the button until the header has measured it.
        primaryActionWidth={76}
        secondaryAction={
          <MobileScreenHeaderCloseAction accessibilityLabel={closeLabel} iconSize={18} onPress={exit.close} />
        }
        primaryAction={
          <MobileScreenHeaderPrimaryAction
            label="ذخیره"
            accessibilityLabel={saveLabel}
            disabled={isSaving || isReadOnly}
            loading={isSaving}
            onPress={onSave}
          />
        }
      />
      <KeyboardAwareScrollView
        ref={scroller}
        bottomOffset={24}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ padding: 16, gap: 16, paddingBottom: bottom + (floating ? 100 : 16) }}
      >
        {children}
      </KeyboardAwareScrollView>
      {floating}
      {exit.question}
    </View>
  );
}
