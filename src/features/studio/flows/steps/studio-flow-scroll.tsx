/*
 * Scrolls a step's content and spaces its children evenly. Taps on buttons inside it work while
 * the keyboard is open, without a first tap to close it.
 */
import type { ReactNode } from "react";
import { KeyboardAwareScrollView } from "@/ui/keyboard";

/** The scrolling content of one step. */
export const StudioFlowScroll = ({ children }: { children: ReactNode }) => (
  <KeyboardAwareScrollView
    className="flex-1"
    bottomOffset={24}
    disableScrollOnKeyboardHide
    keyboardShouldPersistTaps="handled"
    showsVerticalScrollIndicator={false}
    contentContainerStyle={CONTENT}
  >
    {children}
  </KeyboardAwareScrollView>
);

const CONTENT = { gap: 20, paddingTop: 12, paddingBottom: 24 };
