/*
 * Lets the user set the scene behind a product: a sample, a free description, or both, plus a
 * dominant background colour. Each control reads its value from `editor.work.options` and writes
 * through `setOptions`, so nothing is kept locally. While a run is being generated, all these
 * inputs are disabled.
 */
import Ban from "lucide-react-native/icons/ban";
import PenLine from "lucide-react-native/icons/pen-line";
import { Pressable, View } from "react-native";
import { PRODUCT_STAGING_COLOR_OPTIONS, STUDIO_NO_SAMPLE_ID } from "@/domain/studio/operations";
import { withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { useTheme } from "@/ui/theme/use-theme";
import { AdvancedBox } from "./advanced-box";
import { PromptInput, Section } from "./fields";
import { SampleChoice } from "./sample-choice";
import type { SettingsProps } from "./settings-panel";
import { NO_SAMPLE_THUMB, thumbOfExample } from "./thumb-item";

/**
 * The "no sample" item is put before the loaded cards, so the list has an entry even while
 * `operation` is undefined. Picking an item writes its id and the background mode in one
 * `setOptions` call, which keeps the two in agreement: the "no sample" id sets "prompt", and
 * another id sets "example".
 */
export function StagingSettings({ editor }: SettingsProps) {
  const { work, setOptions, operation, operations, isGenerating } = editor;
  const { options } = work;
  // The mode decides, not the stored id: in "prompt" mode the "no sample" item is shown as
  // selected, whatever `selectedProductExampleId` holds. The prompt text is one field for both
  // modes, so it survives a switch, and only the placeholder changes.
  const followsSample = options.productBackgroundMode === "example";
  return (
    <>
      <SampleChoice
        label="صحنه"
        items={[NO_SAMPLE_THUMB, ...(operation?.exampleCards ?? []).map(thumbOfExample)]}
        selectedId={followsSample ? options.selectedProductExampleId : STUDIO_NO_SAMPLE_ID}
        onSelect={(selectedProductExampleId) =>
          setOptions({
            selectedProductExampleId,
            productBackgroundMode: selectedProductExampleId === STUDIO_NO_SAMPLE_ID ? "prompt" : "example",
          })
        }
        icon={PenLine}
        emptyLabel="نمونه‌ای در دسترس نیست."
        disabled={isGenerating}
        browserTitle="نمونه‌های صحنه"
        query={operations}
      />
      <PromptInput
        placeholder={followsSample ? "توضیح تکمیلی (اختیاری)" : "صحنه دلخواه را توصیف کنید"}
        value={options.productBackgroundPrompt}
        onChangeText={(productBackgroundPrompt) => setOptions({ productBackgroundPrompt })}
        disabled={isGenerating}
      />
      <AdvancedBox>
        <Section label="رنگ غالب پس‌زمینه">
          <View className="-m-[5px] flex-row-reverse gap-0.5">
            {PRODUCT_STAGING_COLOR_OPTIONS.map(({ value, label }) => (
              <ColorCircle
                key={value}
                color={value === "NONE" ? null : value}
                label={label}
                isSelected={value === options.productBackgroundColor}
                disabled={isGenerating}
                onPress={() => setOptions({ productBackgroundColor: value })}
              />
            ))}
          </View>
        </Section>
      </AdvancedBox>
    </>
  );
}

type ColorCircleProps = {
  /**
   * Null stands for the "NONE" option, which is not a colour that a style could use.
   */
  color: string | null;
  label: string;
  isSelected: boolean;
  disabled: boolean;
  onPress: () => void;
};

/**
 * The pressable area is larger than the 30 px circle inside it, to make it easier to hit. The
 * negative margin on the row in `StagingSettings` makes up for that extra space at the edges.
 * Without a colour, the circle gets a neutral theme fill and the `Ban` icon.
 */
function ColorCircle({ color, label, isSelected, disabled, onPress }: ColorCircleProps) {
  const { colors } = useTheme();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-selected={isSelected}
      disabled={disabled}
      onPress={withSelection(onPress)}
      className="size-10 items-center justify-center"
    >
      <View
        className="h-[30px] w-[30px] items-center justify-center rounded-full border-2"
        style={{
          backgroundColor: color ?? colors.surface3,
          borderColor: isSelected ? colors.accent : colors.border,
        }}
      >
        {color ? null : <Icon as={Ban} size={ICON_SIZE.xs} color="mutedForeground" />}
      </View>
    </Pressable>
  );
}
