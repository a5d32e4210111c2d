import type { IconComponent } from "@/ui/icon";

/** Something that can be done with an assistant's message. */
export type MessageActionItem = {
  key: string;
  title: string;
  icon: IconComponent;
  disabled?: boolean;
  /** In effect for this message. */
  active?: boolean;
};
