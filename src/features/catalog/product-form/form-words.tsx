import { StyleSheet, TextInput, View } from "react-native";
import { FONT } from "@/ui/fonts";
import { useSelectionColorProps } from "@/ui/form-control";
import { useTheme } from "@/ui/use-theme";
import type { ProductFormOptions, ProductFormState } from "./use-product-form";

type FormWordsProps = Pick<ProductFormState, "values" | "update"> & Pick<ProductFormOptions, "access">;

/** The product's title and description. */
export function FormWords({ values, update, access }: FormWordsProps) {
  const { colors } = useTheme();
  const selectionColors = useSelectionColorProps();
  const common = { placeholderTextColor: `${colors.mutedForeground}99`, ...selectionColors };
  return (
    <View className="rounded-2xl border border-border bg-surface px-4 py-2">
      <TextInput
        {...common}
        value={values.title}
        onChangeText={(title) => update({ title })}
        editable={access === "full"}
        placeholder="عنوان محصول"
        accessibilityLabel="عنوان محصول"
        style={[styles.title, { color: colors.foreground }]}
      />
      <TextInput
        {...common}
        multiline
        value={values.description}
        onChangeText={(description) => update({ description })}
        editable={access !== "view"}
        placeholder="توضیحات محصول را اینجا بنویسید..."
        accessibilityLabel="توضیحات محصول"
        style={[styles.description, { color: colors.foreground, borderTopColor: colors.divider }]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  title: {
    minHeight: 48,
    padding: 0,
    fontFamily: FONT.bold,
    fontSize: 20,
    textAlign: "right",
    writingDirection: "rtl",
    outlineStyle: "solid",
    outlineWidth: 0,
  },
  description: {
    minHeight: 72,
    paddingVertical: 10,
    paddingHorizontal: 0,
    borderTopWidth: StyleSheet.hairlineWidth,
    fontFamily: FONT.regular,
    fontSize: 14,
    lineHeight: 22,
    textAlign: "right",
    textAlignVertical: "top",
    writingDirection: "rtl",
    outlineStyle: "solid",
    outlineWidth: 0,
  },
});
