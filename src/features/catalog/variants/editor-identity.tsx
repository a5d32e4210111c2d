import { View } from "react-native";
import { SegmentedTabs } from "@/ui/segmented-tabs";
import { SheetField } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { AttributeKeySelector, AttributeValueSelector } from "./attribute-selectors";
import { type EditorForm, valueSlot } from "./editor-form";

const MODES = [
  { value: "attributes", label: "با ویژگی‌ها" },
  { value: "title", label: "با عنوان" },
] as const;

type EditorIdentityProps = {
  form: EditorForm;
  onChange: (changes: Partial<EditorForm>) => void;
  disabled: boolean;
};

/** What distinguishes the variant from the others: a value for each attribute key, or a title. */
export function EditorIdentity({ form, onChange, disabled }: EditorIdentityProps) {
  const { isAttributeBased, title, keys, values } = form;
  return (
    <View pointerEvents={disabled ? "none" : "auto"} className="gap-3">
      <SegmentedTabs
        accessibilityLabel="نام تنوع"
        options={MODES}
        value={isAttributeBased ? "attributes" : "title"}
        onChange={(mode) => onChange({ isAttributeBased: mode === "attributes" })}
      />
      {isAttributeBased ? (
        <>
          <AttributeKeySelector selectedKeys={keys} onSelectionChange={(next) => onChange({ keys: next })} />
          {keys.map((key) => {
            const slot = valueSlot(key);
            return (
              <AttributeValueSelector
                key={slot}
                attributeKey={key}
                selectedValue={values[slot]?.value}
                selectedValueId={values[slot]?.valueId}
                onValueSelect={(value, valueId) =>
                  onChange({ values: { ...values, [slot]: { value, valueId } } })
                }
              />
            );
          })}
        </>
      ) : (
        <SheetField label="عنوان تنوع">
          <SheetInput
            placeholder="مثلاً بسته ۵۰۰ گرمی"
            value={title}
            editable={!disabled}
            onChangeText={(text) => onChange({ title: text })}
          />
        </SheetField>
      )}
    </View>
  );
}
