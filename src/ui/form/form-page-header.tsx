import type { ReactNode } from "react";
import type { StyleProp, TextStyle } from "react-native";
import { MobileScreenHeader } from "../header/screen-header";

type FormPageHeaderProps = {
  title?: string;
  centerContent?: ReactNode;
  titleStyle?: StyleProp<TextStyle>;
  primaryAction?: ReactNode;
  secondaryAction?: ReactNode;
  primaryActionWidth?: number;
};

/** The header of a full-screen form: save at the left, close at the right. */
export function FormPageHeader({
  primaryAction,
  secondaryAction,
  primaryActionWidth,
  ...title
}: FormPageHeaderProps) {
  return (
    <MobileScreenHeader
      {...title}
      leftAction={primaryAction}
      rightAction={secondaryAction}
      sideSlotWidth={primaryActionWidth}
    />
  );
}
