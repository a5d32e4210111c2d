import type { IconComponent } from "@/ui/icon";
import type { StudioInputImage } from "../../uploads/upload-queue";

/** A preset that a flow offers: a design, a scene, a model or a pose. */
export type StudioPresetItem = {
  id: string;
  title: string;
  imageUrl: string | null;
  tags: readonly string[];
};

/** A card shown next to the presets, for example for the user's own description or photo. */
export type StudioPresetSlot = {
  /** Must differ from the ids of all presets. */
  id: string;
  title: string;
  description?: string;
  icon?: IconComponent;
  image?: StudioInputImage | null;
  /** Opens the photo picker for this card. */
  onPick?: () => void;
  onRetry?: (localId: string) => void;
  actionLabel?: string;
};
