import type { IconComponent } from "@/ui/icon";
import type { StudioInputImage } from "../../uploads/upload-queue";

/** One of the looks, people or scenes that a flow offers. */
export type StudioPresetItem = {
  id: string;
  title: string;
  imageUrl: string | null;
  tags: readonly string[];
};

/** A card beside the presets: the user's own description, or their own photo. */
export type StudioPresetSlot = {
  /** No preset has it. */
  id: string;
  title: string;
  description?: string;
  icon?: IconComponent;
  image?: StudioInputImage | null;
  /** Opens the way to a picture for this card. */
  onPick?: () => void;
  onRetry?: (localId: string) => void;
  actionLabel?: string;
};
