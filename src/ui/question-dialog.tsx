import { Dialog } from "heroui-native/dialog";
import type { ReactNode } from "react";
import { DialogFrame } from "./dialog-frame";
import { useReadFirst } from "./screen-reader";
import { textFromRight } from "./text";
import { FONT } from "./theme/fonts";
import { useTheme } from "./theme/use-theme";

type QuestionDialogProps = {
  open: boolean;
  onOpenChange: (open: boolean) => void;
  title: string;
  description?: string;
  dismissible?: boolean;
  maxWidth?: number;
  /** The answer buttons. */
  children: ReactNode;
};

export function QuestionDialog({
  title,
  description,
  maxWidth = 380,
  children,
  ...frame
}: QuestionDialogProps) {
  const { colors } = useTheme();
  return (
    <DialogFrame {...frame} maxWidth={maxWidth}>
      <Title text={title} />
      {description ? (
        <Dialog.Description style={[DESCRIPTION, { color: colors.mutedForeground }]}>
          {textFromRight(description)}
        </Dialog.Description>
      ) : null}
      {children}
    </DialogFrame>
  );
}

/** A separate component, so that it mounts at each opening and `useReadFirst` moves the screen reader to it. */
function Title({ text }: { text: string }) {
  const { colors } = useTheme();
  return (
    <Dialog.Title ref={useReadFirst()} style={[TITLE, { color: colors.foreground }]}>
      {textFromRight(text)}
    </Dialog.Title>
  );
}

// Plain objects, because in a browser HeroUI's own classes would override styles from `StyleSheet.create`.
const TITLE = {
  fontFamily: FONT.medium,
  fontSize: 16,
  lineHeight: 26,
  textAlign: "right",
  writingDirection: "rtl",
} as const;
const DESCRIPTION = {
  ...TITLE,
  marginTop: 6,
  fontFamily: FONT.regular,
  fontSize: 13,
  lineHeight: 20,
} as const;
