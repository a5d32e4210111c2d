/*
 * Draws grey bars in the rough layout of an invoice: a row for chips, a page, then lines and a
 * sum. It takes no props and holds no state, so it can stand in wherever an invoice is awaited.
 */
import { View } from "react-native";
import { Bar, LoadingGroup } from "@/ui/list/skeleton";

/** Shown while an invoice loads, on its details screen and in the editor. */
export function InvoiceDetailsSkeleton() {
  return (
    <LoadingGroup label="در حال بارگذاری فاکتور" className="gap-3 p-4">
      <View className="flex-row-reverse items-center justify-between">
        <Bar className="h-7 w-24 rounded-full" />
        <Bar className="h-4 w-20" />
      </View>
      <View className="rounded-2xl bg-surface p-3">
        <Bar className="aspect-[1/1.414] w-full rounded-xl" />
      </View>
      <View className="gap-5 rounded-2xl bg-surface p-4">
        <Line />
        <Line />
        <View className="flex-row-reverse items-center justify-between">
          <Bar className="h-4 w-20" />
          <Bar className="h-5 w-32" />
        </View>
      </View>
    </LoadingGroup>
  );
}

/**
 * Being a const, it is not hoisted like a function; that works because the skeleton reads it on
 * rendering, after the module has run.
 */
const Line = () => (
  <View className="flex-row-reverse items-center justify-between">
    <View className="flex-1 items-end gap-2">
      <Bar className="h-3.5 w-3/5" />
      <Bar className="h-3 w-1/3" />
    </View>
    <Bar className="h-3.5 w-16" />
  </View>
);
