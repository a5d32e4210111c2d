/*
 * Lays out a scrolling terminal screen and its header. The page pads its content by 16 and adds
 * the safe area's bottom inset to 24, so the last child stays above the system bar.
 * Pull-to-refresh exists just when the caller passes `onRefresh`; `refreshing` has no effect
 * without it.
 */
import type { ReactNode, Ref } from "react";
import { RefreshControl } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader } from "@/ui/header/screen-header";
import { KeyboardAwareScrollView, type KeyboardAwareScrollViewRef } from "@/ui/keyboard";
import { useSafeBack } from "@/ui/use-safe-back";

type TerminalPageProps = {
  ref?: Ref<KeyboardAwareScrollViewRef>;
  children?: ReactNode;
  refreshing?: boolean;
  onRefresh?: () => void;
};

export function TerminalPage({ ref, children, refreshing = false, onRefresh }: TerminalPageProps) {
  const bottomInset = useSafeAreaInsets().bottom;
  return (
    <KeyboardAwareScrollView
      ref={ref}
      bottomOffset={24}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      refreshControl={
        onRefresh ? <RefreshControl refreshing={refreshing} onRefresh={onRefresh} /> : undefined
      }
      contentContainerStyle={{ padding: 16, paddingBottom: bottomInset + 24, gap: 12 }}
    >
      {children}
    </KeyboardAwareScrollView>
  );
}

/**
 * The back button takes the right slot and the caller's action the left one, to suit the
 * right-to-left layout. Both slots are 48 wide.
 */
export function TerminalScreenHeader({ title, action }: { title: string; action?: ReactNode }) {
  const goBack = useSafeBack("/bank-terminals");
  return (
    <MobileScreenHeader
      title={title}
      sideSlotWidth={48}
      leftAction={action}
      rightAction={<HeaderBackButton onPress={goBack} />}
    />
  );
}
