import type { UseQueryResult } from "@tanstack/react-query";
import { View } from "react-native";
import { AlertLine } from "@/ui/alert-line";
import { TextLink } from "@/ui/text-link";

/** Warns that the shop's settings failed to load, so the default tax rate is unknown and missing from the total. */
export function SettingsNotice({ query }: { query: UseQueryResult<unknown> }) {
  if (!query.isError) return null;
  return (
    <View className="flex-row-reverse items-center justify-between gap-2 rounded-2xl border border-warning bg-surface px-3">
      <AlertLine text="مالیات معمول فروشگاه دریافت نشد" className="shrink" />
      <TextLink label="تلاش دوباره" disabled={query.isFetching} onPress={() => void query.refetch()} />
    </View>
  );
}
