/*
 * Gives the setup steps three ranks of action: two preset styles of `AppButton` and, below them, a
 * plain text link.
 */
import type { ComponentProps } from "react";
import { AppButton } from "@/ui/app-button";
import { TextLink } from "@/ui/text-link";

/**
 * Leaves out `size`, `variant` and the class names, so that a step cannot override the look set
 * here.
 */
type StepButtonProps = Pick<
  ComponentProps<typeof AppButton>,
  "label" | "onPress" | "disabled" | "loading" | "icon"
>;

export const ShopStartPrimaryButton = (props: StepButtonProps) => (
  <AppButton size="lg" variant="action" {...props} />
);

export const ShopStartSecondaryButton = (props: StepButtonProps) => (
  <AppButton
    size="lg"
    variant="secondary"
    className="mt-1 bg-transparent"
    labelClassName="font-bold text-[16px]"
    {...props}
  />
);

/** The least prominent action, usually to decline or to leave. */
export const ShopStartQuietButton = (
  props: Pick<ComponentProps<typeof TextLink>, "label" | "onPress" | "disabled">,
) => <TextLink tone="plain" {...props} />;
