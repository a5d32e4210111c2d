import { useState } from "react";
import { Pressable, View } from "react-native";
import { useBranches } from "@/records/branches/api";
import { ChoiceChip } from "@/ui/form/choice-chip";
import { FieldLabel } from "./fields";
import { SheetNote } from "./sheet-note";

/** The branch where money is taken: the order's branch, else the shop's only branch, else the user's choice. */
export function useBranchChoice(orderBranchId?: number) {
  const { data: branches = [], isPending, isError, refetch } = useBranches();
  const [chosenId, choose] = useState(0);
  const id = orderBranchId ?? (branches.length === 1 ? branches[0].id : chosenId);
  return { branches, id, choose, isPending, isError, refetch };
}

export function BranchField({ choice }: { choice: ReturnType<typeof useBranchChoice> }) {
  const { branches, id, choose, isPending, isError, refetch } = choice;
  if (branches.length === 0 && isError) {
    return (
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="تلاش دوباره برای دریافت شعبه‌ها"
        onPress={() => void refetch()}
        className="min-h-11 justify-center active:opacity-70"
      >
        <SheetNote tone="warning">دریافت شعبه‌ها ناموفق بود؛ برای تلاش دوباره بزنید.</SheetNote>
      </Pressable>
    );
  }
  if (isPending || branches.length === 1) return null;
  if (branches.length === 0)
    return <SheetNote tone="warning">شعبه‌ای تعریف نشده است؛ ابتدا یک شعبه بسازید.</SheetNote>;
  return (
    <>
      <FieldLabel>شعبه *</FieldLabel>
      <View className="flex-row-reverse flex-wrap gap-2">
        {branches.map((branch) => (
          <ChoiceChip
            key={branch.id}
            label={branch.name}
            selected={branch.id === id}
            onPress={() => choose(branch.id)}
          />
        ))}
      </View>
    </>
  );
}
