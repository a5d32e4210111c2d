import { Stack } from "expo-router";
import { type ReactNode, type Ref, useState } from "react";
import { View } from "react-native";
import { ConfirmDialog } from "../confirm-dialog";
import { MobileScreenHeaderCloseAction, MobileScreenHeaderPrimaryAction } from "../header/screen-header";
import { KeyboardAwareScrollView, type KeyboardAwareScrollViewRef } from "../keyboard";
import { FormPageHeader } from "./form-page-header";

type FormPageProps = {
  title: string;
  closeLabel: string;
  saveLabel: string;
  onSave: () => void;
  isSaving: boolean;
  /** What is only shown cannot be saved. */
  isReadOnly?: boolean;
  /** Closing a changed form asks first, with this text. */
  isChanged: boolean;
  leaveText: string;
  leave: () => void;
  scroller?: Ref<KeyboardAwareScrollViewRef>;
  children: ReactNode;
  /** Stays in its place over the scrolling form. */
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
  isChanged,
  leaveText,
  leave,
  scroller,
  children,
  floating,
}: FormPageProps) {
  const [asksToLeave, setAsksToLeave] = useState(false);
  return (
    <View className="flex-1 bg-background">
      <Stack.Screen options={{ title }} />
      <FormPageHeader
        title={title}
        // Leaves a long title the room that the save button does not need.
        primaryActionWidth={76}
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
        contentContainerStyle={floating ? FORM_UNDER_FLOATING : FORM_PADDING}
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
const FORM_UNDER_FLOATING = { ...FORM_PADDING, paddingBottom: 100 };
