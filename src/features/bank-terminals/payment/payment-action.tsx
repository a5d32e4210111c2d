/*
 * Draws a payment button on top of `AppButton`: callers pass four of its props through, while the
 * styling is fixed here and chosen by two flags that default to off.
 */
import type { ComponentProps } from "react";
import { AppButton } from "@/ui/app-button";

type PaymentActionProps = Pick<
  ComponentProps<typeof AppButton>,
  "label" | "onPress" | "disabled" | "accessibilityLabel"
> & {
  primary?: boolean;
  /** Smaller, to fit into the row of a payment. */
  compact?: boolean;
};

export const PaymentAction = ({ primary = false, compact = false, ...button }: PaymentActionProps) => (
  <AppButton
    {...button}
    variant={primary ? "primary" : "secondary"}
    className={compact ? "min-w-11 px-3" : undefined}
    labelClassName={compact ? "text-[12px]" : undefined}
  />
);
