import type { UseQueryResult } from "@tanstack/react-query";
import { View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { AlertLine } from "@/ui/alert-line";
import { TextLink } from "@/ui/text-link";

type StockFailureProps = { query: Pick<UseQueryResult, "isError" | "error" | "refetch"> };

/** Tells the user that the branch's current stock failed to load: without it, the stock field may be disabled. */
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
