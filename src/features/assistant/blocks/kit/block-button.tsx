import type { ComponentProps, ReactNode } from "react";
import { View, type ViewStyle } from "react-native";
import { AppButton } from "@/ui/app-button";

type BlockButtonProps = Pick<
  ComponentProps<typeof AppButton>,
  "label" | "onPress" | "disabled" | "loading" | "style"
> & { variant?: "primary" | "cta" | "secondary" };

export const BlockButton = ({ variant, style, ...button }: BlockButtonProps) => (
  <AppButton
    {...button}
    variant={variant === "cta" ? "action" : variant}
    className="px-2"
    style={[SHARES_ROOM, style]}
  />
);

const SHARES_ROOM: ViewStyle = { flexGrow: 1, flexBasis: 0 };
/** Natural size instead of an equal share of the row, for buttons in a column or next to a wider button. */
export const NATURAL_SIZE: ViewStyle = { flexGrow: 0, flexBasis: "auto" };

/** A row of buttons, of equal width unless styled with `NATURAL_SIZE`. */
export const BlockActions = ({ children }: { children: ReactNode }) => (
  <View className="flex-row-reverse gap-2">{children}</View>
);
