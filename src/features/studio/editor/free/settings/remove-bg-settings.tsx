/*
 * Lets the user choose a transparent or a white background for the output. The choice lives in the
 * editor's options, so it is kept when this panel is unmounted.
 */
import Blend from "lucide-react-native/icons/blend";
import { View } from "react-native";
import { Section, SegmentButton } from "./fields";
import type { SettingsProps } from "./settings-panel";

export function RemoveBgSettings({ editor: { work, setOptions, isGenerating } }: SettingsProps) {
  // Both buttons compare against this one value, so they can't both be selected. Buttons are
  // disabled during a run.
  const { removeBgMode } = work.options;
  return (
    <Section label="پس‌زمینه خروجی">
      <View className="flex-row-reverse gap-2">
        <SegmentButton
          label="شفاف"
          icon={Blend}
          selected={removeBgMode === "transparent"}
          disabled={isGenerating}
          onPress={() => setOptions({ removeBgMode: "transparent" })}
        />
        <SegmentButton
          label="سفید"
          swatch="#ffffff"
          selected={removeBgMode === "white"}
          disabled={isGenerating}
          onPress={() => setOptions({ removeBgMode: "white" })}
        />
      </View>
    </Section>
  );
}
