/*
 * Draws a collapsible card with the code, slug, description and active switch of a category. The
 * values live in the caller: each control shows its value from `fields`, and an edit goes back
 * through `onChange` as an object with just the key that changed. The category form merges that
 * object into its own state and passes the new `fields` down, which is when the control shows the
 * edit. The one thing kept here is whether the card is open.
 */
import ChevronDown from "lucide-react-native/icons/chevron-down";
import ChevronUp from "lucide-react-native/icons/chevron-up";
import { useState } from "react";
import { Pressable, View } from "react-native";
import { AppSwitch } from "@/ui/form/app-switch";
import { FormCard } from "@/ui/form/form-card";
import { FormField } from "@/ui/form/form-field";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { CategoryFields } from "./category-fields";

/**
 * `changes` is partial: typing a code sends `{ code: "A1" }` and nothing else. The receiver must
 * merge it over the old values, since storing it as it is would drop the other fields.
 */
type AdvancedFieldsProps = { fields: CategoryFields; onChange: (changes: Partial<CategoryFields>) => void };

/** Fields that most categories do not need, so they are collapsed at first. */
export function AdvancedFields({ fields, onChange }: AdvancedFieldsProps) {
  // Collapsing unmounts the inputs but loses no text, because the text is held by the caller.
  const [isOpen, setIsOpen] = useState(false);
  return (
    <FormCard className="gap-0 p-0">
      <Pressable
        accessibilityRole="button"
        aria-expanded={isOpen}
        onPress={() => setIsOpen(!isOpen)}
        className="min-h-12 flex-row-reverse items-center justify-between px-4 active:opacity-70"
      >
        <Text className="font-medium">تنظیمات پیشرفته</Text>
        <Icon as={isOpen ? ChevronUp : ChevronDown} size={ICON_SIZE.sm} color="mutedForeground" />
      </Pressable>
      {isOpen ? (
        <View className="gap-4 border-t border-separator p-4">
          <FormField
            label="کد"
            script="latin"
            placeholder="CLOTH-001"
            autoCapitalize="characters"
            autoCorrect={false}
            value={fields.code}
            onChangeText={(code) => onChange({ code })}
          />
          <FormField
            label="نامک"
            script="latin"
            placeholder="clothing"
            autoCapitalize="none"
            autoCorrect={false}
            value={fields.slug}
            onChangeText={(slug) => onChange({ slug })}
          />
          <FormField
            label="توضیحات"
            placeholder="اختیاری"
            multiline
            value={fields.description}
            onChangeText={(description) => onChange({ description })}
          />
          <View className="min-h-11 flex-row-reverse items-center justify-between">
            <Text>فعال</Text>
            <AppSwitch
              accessibilityLabel="دسته‌بندی فعال"
              isSelected={fields.active}
              onSelectedChange={(active) => onChange({ active })}
            />
          </View>
        </View>
      ) : null}
    </FormCard>
  );
}
