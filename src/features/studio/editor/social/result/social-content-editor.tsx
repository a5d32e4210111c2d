/*
 * Renders three multiline fields that edit one social content object and keeps no copy of it. Each
 * change hands the parent a complete new object, in which the two untouched parts are copied from
 * the current prop. The parent therefore has to pass that object back as `content`, or the typed
 * text will not stay in the field.
 */
import { TextInput, type TextInputProps, View } from "react-native";
import type { StudioSocialContent } from "@/domain/studio/run";
import { useSheetInputStyle } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type SocialContentEditorProps = {
  content: StudioSocialContent;
  onChange: (content: StudioSocialContent) => void;
  /** Set this if the fields are in a sheet, so that the sheet makes room for the keyboard. */
  inSheet?: boolean;
};

/** Fields for the text on the picture and for the caption. Each line of the second field is one highlight. */
export function SocialContentEditor({ content, onChange, inSheet = false }: SocialContentEditorProps) {
  // Highlights are a list in the data but one string in the field: ["a", "b"] is shown as two
  // lines, and a line break typed at the end gives ["a", "b", ""]. Blank lines stay in the list,
  // and a cleared field gives [""] rather than [].
  const { headline, highlights, caption } = content;
  return (
    <View className="gap-3">
      <Text className="text-[12px] text-muted-foreground">
        نکات منتخب روی تصویر و تمام مشخصات در کپشن قرار می‌گیرند. متن‌ها را پیش از ساخت بازبینی کنید؛ مشخصات
        تنوع‌های مختلف را با هم ترکیب نکنید.
      </Text>
      <ContentField
        label="عنوان روی تصویر"
        inSheet={inSheet}
        height={52}
        value={headline}
        onChangeText={(text) => onChange({ ...content, headline: text })}
      />
      <ContentField
        label="نکات روی تصویر؛ هر نکته در یک خط"
        accessibilityLabel="نکات روی تصویر"
        inSheet={inSheet}
        height={100}
        value={highlights.join("\n")}
        onChangeText={(text) => onChange({ ...content, highlights: text.split("\n") })}
      />
      <ContentField
        label="کپشن کامل"
        inSheet={inSheet}
        height={160}
        value={caption}
        onChangeText={(text) => onChange({ ...content, caption: text })}
      />
    </View>
  );
}

type ContentFieldProps = TextInputProps & { label: string; inSheet: boolean; height: number };

/**
 * The remaining input props are spread first, so `multiline` and the style set here win over
 * anything a caller passes.
 */
function ContentField({ label, inSheet, height, accessibilityLabel = label, ...props }: ContentFieldProps) {
  const { colors } = useTheme();
  const style = useSheetInputStyle();
  // Changing `inSheet` while the field is mounted swaps the component type, so React would
  // recreate the input and lose its focus.
  const Input = inSheet ? SheetInput : TextInput;
  return (
    <View className="gap-1.5">
      <Text className="text-[13px]">{label}</Text>
      <Input
        {...props}
        accessibilityLabel={accessibilityLabel}
        placeholderTextColor={colors.mutedForeground}
        multiline
        style={[style, { minHeight: height, textAlignVertical: "top" }]}
      />
    </View>
  );
}
