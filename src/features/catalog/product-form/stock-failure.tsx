import type { UseQueryResult } from "@tanstack/react-query";
import { View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { AlertLine } from "@/ui/alert-line";
import { TextLink } from "@/ui/text-link";

type StockFailureProps = { query: Pick<UseQueryResult, "isError" | "error" | "refetch"> };

/** Shows that a branch's stock failed to load, with a retry. Without that stock, the stock field may be disabled. */
export function StockFailure({ query }: StockFailureProps) {
  if (!query.isError) return null;
  return (
    <View className="flex-row-reverse items-center justify-between">
      <AlertLine
        className="flex-1"
        text={getUserFacingErrorMessage(query.error, "دریافت موجودی ناموفق بود")}
      />
      <TextLink label="تلاش دوباره" onPress={() => query.refetch()} />
    </View>
  );
}
