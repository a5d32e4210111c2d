import { Redirect, useLocalSearchParams } from "expo-router";
import { ActivityIndicator, View } from "react-native";
import { useTheme } from "@/ui/theme/use-theme";
import { positiveId } from "../positive-id";
import { useStudioRun } from "./api";
import { studioRunHref } from "./run-view";

/**
 * The page behind a run's permanent link. Redirects to the screen that shows the run, or to the list of all runs if the
 * run cannot be loaded.
 */
export function StudioRunLinkScreen() {
  const { colors } = useTheme();
  const id = positiveId(useLocalSearchParams<{ runId: string }>().runId);
  const { data: run, isError } = useStudioRun(id);

  if (id !== null && run?.id === id) return <Redirect href={studioRunHref(run)} />;
  if (id === null || isError) return <Redirect href="/studio/runs" />;
  return (
    <View
      accessible
      accessibilityLabel="در حال باز کردن ساخت"
      aria-busy
      className="flex-1 items-center justify-center bg-background"
    >
      <ActivityIndicator color={colors.accent} />
    </View>
  );
}
