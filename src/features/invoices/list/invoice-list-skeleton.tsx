/*
 * Shows gray bars in the shape of the invoice rows while the first invoices load, using the list's
 * own `RowLine` so that little moves when the real rows appear.
 */
import { Fragment } from "react";
import { View } from "react-native";
import { Bar, LoadingGroup } from "@/ui/list/skeleton";
import { RowLine } from "./invoice-row";

/**
 * Counted from 1, because the separator is drawn above rows greater than 1, so the first row has
 * none.
 */
const ROWS = [1, 2, 3, 4, 5, 6];

export function InvoiceListSkeleton() {
  return (
    <LoadingGroup label="در حال بارگذاری فاکتورها" className="px-4 pt-3">
      <View className="overflow-hidden rounded-2xl border border-border bg-surface">
        {ROWS.map((row) => (
          <Fragment key={row}>
            {row > 1 ? <RowLine /> : null}
            <View className="flex-row-reverse items-center gap-3 px-3 py-4">
              <Bar className="size-11 rounded-xl" />
              <View className="flex-1 items-end gap-2.5">
                <Bar className="h-3.5 w-3/5" />
                <Bar className="h-3 w-2/5" />
              </View>
              <Bar className="h-3.5 w-20" />
            </View>
          </Fragment>
        ))}
      </View>
    </LoadingGroup>
  );
}
