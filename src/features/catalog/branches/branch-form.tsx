/*
 * Edits the name, address and parent of a branch, where the presence of `initialData` decides
 * between an existing record and a new one. The three values live in one state object, which the
 * inputs patch through `change`. The form frame gets what is derived from it: whether anything
 * changed, what blocks saving, and a save call that trims the text and passes the result to
 * `onSave`.
 */
import Building2 from "lucide-react-native/icons/building-2";
import { useState } from "react";
import { StyleSheet, TextInput, View } from "react-native";
import { type Branch, type BranchInput, branchKeys, useBranches } from "@/records/branches/api";
import { ClearFormButton } from "@/ui/form/clear-form-button";
import { FormCard } from "@/ui/form/form-card";
import { FormFrame } from "@/ui/form/form-frame";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { useSheetInputStyle } from "@/ui/sheet/sheet";
import { FONT } from "@/ui/theme/fonts";
import { useTheme } from "@/ui/theme/use-theme";
import { ParentPicker } from "../parent-picker";

/**
 * The cast widens the type, because a state inferred from null alone could not hold the id of a
 * picked parent.
 */
const EMPTY = { name: "", address: "", parentId: null as number | null };

type BranchFormProps = {
  /** The branch to edit; omitted for a new one. */
  initialData?: Pick<Branch, "id" | "name" | "address" | "parentId">;
  onSave: (input: BranchInput) => Promise<unknown>;
};

export function BranchForm({ initialData, onSave }: BranchFormProps) {
  const { colors } = useTheme();
  const input = useSheetInputStyle();
  const { data: branches = [] } = useBranches();
  // A stored address of null becomes an empty string, so the input gets a string and an untouched
  // form compares as unchanged.
  const initial = initialData ? { ...initialData, address: initialData.address ?? "" } : EMPTY;
  // Only the first `initial` fills the state. If `initialData` changes later, the typed values
  // stay, but `isChanged` compares them with the newer record.
  const [{ name, address, parentId }, setValues] = useState(initial);
  const change = (values: Partial<typeof EMPTY>) => setValues((old) => ({ ...old, ...values }));
  // Returns its own undo: the inner function holds the values from the render in which the form
  // was cleared and puts them back.
  const clear = () => {
    setValues(EMPTY);
    return () => setValues({ name, address, parentId });
  };

  // An edit is compared exactly, so one added space counts as a change. A new branch ignores
  // blanks: a name of two spaces, with no address or parent, leaves this false.
  const isChanged = initialData
    ? name !== initial.name || address !== initial.address || parentId !== initial.parentId
    : Boolean(name.trim() || address.trim() || parentId);
  const field = (label: string) => ({
    placeholder: label,
    accessibilityLabel: label,
    placeholderTextColor: colors.mutedForeground,
  });

  return (
    <FormFrame
      title={initialData ? "ویرایش شعبه" : "شعبه جدید"}
      closeLabel="بستن فرم"
      saveLabel="ذخیره شعبه"
      isChanged={isChanged}
      problem={!name.trim() && "لطفاً نام شعبه را وارد کنید"}
      save={() =>
        onSave({
          name: name.trim(),
          // The server keeps the old value of an omitted field, so a cleared one is sent as "" or null.
          address: address.trim() || (initialData ? "" : undefined),
          parentId: parentId ?? (initialData ? null : undefined),
        })
      }
      listsKey={branchKeys.lists()}
      failureLog="[BranchForm] Error saving branch:"
      leaveAfterMs={300}
      floating={initialData ? null : <ClearFormButton onClear={clear} />}
    >
      <View className="my-2 size-20 items-center justify-center self-center rounded-2xl bg-accent-soft">
        <Icon as={Building2} size={ICON_SIZE.xxl} color="accentSoftForeground" />
      </View>
      <FormCard>
        <TextInput
          {...field("نام شعبه")}
          value={name}
          onChangeText={(text) => change({ name: text })}
          autoFocus={!initialData}
          style={[input, styles.name]}
        />
        <TextInput
          {...field("آدرس شعبه (اختیاری)")}
          value={address}
          onChangeText={(text) => change({ address: text })}
          multiline
          style={[input, styles.address]}
        />
        <ParentPicker
          label="شعبه والد (اختیاری)"
          icon={Building2}
          noParentText="بدون شعبه والد"
          records={branches}
          ownId={initialData?.id}
          parentId={parentId}
          onChange={(id) => change({ parentId: id })}
        />
      </FormCard>
    </FormFrame>
  );
}

const styles = StyleSheet.create({
  name: { minHeight: 60, paddingVertical: 13, fontFamily: FONT.bold, fontSize: 20, lineHeight: 32 },
  address: { minHeight: 96, textAlignVertical: "top" },
});
