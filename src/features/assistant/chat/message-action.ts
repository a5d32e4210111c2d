import type { IconComponent } from "@/ui/icon";

/** An action for an assistant's message, such as copying it. */
export type MessageActionItem = {
  key: string;
  title: string;
  icon: IconComponent;
  disabled?: boolean;
  /** Whether the action is already in effect, as with the rating that the user gave. */
  active?: boolean;
};
