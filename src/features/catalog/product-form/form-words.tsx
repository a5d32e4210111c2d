import type { ReactNode } from "react";
import { StyleSheet, TextInput, View } from "react-native";
import { AlertLine } from "@/ui/alert-line";
import { useSelectionColorProps } from "@/ui/form/form-control";
import { GrowingInput } from "@/ui/form/growing-input";
import { FONT } from "@/ui/theme/fonts";
import { useTheme } from "@/ui/theme/use-theme";
import type { ProductFormOptions, ProductFormState } from "./use-product-form";

type FormWordsProps = Pick<ProductFormState, "values" | "update"> &
  Pick<ProductFormOptions, "access"> & {
    /** Displayed next to the title. */
    titleAction?: ReactNode;
    /** A message displayed below the title, for example that the AI's proposals are outdated; empty for none. */
    notice?: string;
  };

/** The product's title and description. */
export function FormWords({ values, update, access, titleAction, notice }: FormWordsProps) {
  const { colors } = useTheme();
  const selectionColors = useSelectionColorProps();
  const common = { placeholderTextColor: colors.mutedForeground, ...selectionColors };
  return (
    <View className="rounded-2xl border border-border bg-surface px-4 py-2">
      <View className="flex-row-reverse items-center gap-2">
        <GrowingInput
          {...common}
          submitBehavior="blurAndSubmit"
          value={values.title}
          // A pasted name may contain line breaks.
          onChangeText={(title) => update({ title: title.replace(/[\r\n]+/g, " ") })}
          editable={access === "full"}
          placeholder="عنوان محصول"
          accessibilityLabel="عنوان محصول"
          style={[styles.title, { color: colors.foreground }]}
        />
        {titleAction}
      </View>
      {notice ? <AlertLine text={notice} className="mb-2 rounded-xl bg-warning/15 px-3 py-2" /> : null}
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
    flex: 1,
    minWidth: 0,
    minHeight: 40,
    maxHeight: 104,
    // Browsers show overflowing text in the padding, so a larger padding would show part of a long title's next line.
    paddingVertical: 4,
    marginVertical: 4,
    paddingHorizontal: 0,
    fontFamily: FONT.bold,
    fontSize: 20,
    lineHeight: 32,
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
