import { useIsFocused, useRouter } from "expo-router";
import { useEffect, useState } from "react";
import { useStudioSamplePickStore } from "../../../samples/sample-pick-store";
import type { StudioSocialPreset } from "../../../samples/social-preset";
import type { SocialSessionView } from "../session/use-social-session";

/** Lets the user choose a preset in `PresetBrowser`, or on the screen of all samples, which returns it via a store. */
export function usePresetChoice({ state: { format }, choosePreset }: SocialSessionView) {
  const router = useRouter();
  const [isOpen, setIsOpen] = useState(false);
  const [renamed, setRenamed] = useState<StudioSocialPreset | null>(null);
  const isFocused = useIsFocused();
  const { pick, setPick } = useStudioSamplePickStore();
  useEffect(() => {
    if (!pick || !isFocused) return;
    setPick(null);
    if (pick.format === format) choosePreset(pick.presetId);
  }, [pick, isFocused, format, setPick, choosePreset]);

  return {
    isOpen,
    open: () => setIsOpen(true),
    close: () => setIsOpen(false),
    showAll() {
      setIsOpen(false);
      setPick(null);
      router.push({ pathname: "/studio/samples", params: { format, pick: "1" } });
    },
    renamed,
    /** Closes `PresetBrowser` first, because it would cover `RenamePresetSheet`. */
    rename(preset: StudioSocialPreset) {
      setIsOpen(false);
      setRenamed(preset);
    },
    endRename: () => setRenamed(null),
  };
}

export type PresetChoice = ReturnType<typeof usePresetChoice>;
