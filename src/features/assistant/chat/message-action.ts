import type { IconComponent } from "@/ui/icon";

/** An action for an assistant's message, such as copying it. */
export type MessageActionItem = {
  key: string;
  title: string;
  icon: IconComponent;
  disabled?: boolean;
  /** Whether to highlight the action, such as the rating that the user has given. */
  active?: boolean;
};
