/*
 * Shows all runs of the business in a grid that loads further pages as the user scrolls.
 * `useStudioRunHistory` supplies the pages, the merged runs and the active ids; the screen picks
 * between an error line, the grid and a skeleton, and `RunGrid` handles refreshing, paging and
 * opening. Card size is computed once in the screen so that skeleton and grid match.
 */
import { useRouter } from "expo-router";
import Images from "lucide-react-native/icons/images";
import { FlatList, RefreshControl, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { loadMore } from "@/core/load-more";
import type { StudioRun } from "@/domain/studio/run";
import { haptic } from "@/ui/haptic";
import { EmptyState } from "@/ui/list/empty-state";
import { MoreRows } from "@/ui/list/more-rows";
import { Bar, LoadingGroup } from "@/ui/list/skeleton";
import { useRefresh } from "@/ui/list/use-refresh";
import { useTheme } from "@/ui/theme/use-theme";
import { useSafeBack } from "@/ui/use-safe-back";
import { RetryLine } from "../awaited-record";
import { StudioHeader } from "../frame/studio-header";
import { useStudioRunHistory } from "./api";
import { studioRunHref } from "./run-view";
import { StudioRunCard } from "./studio-run-card";

/**
 * Used for both the card width and `numColumns`, which must agree for a row to fit.
 */
const COLUMNS = 3;
const GAP = 10;

export function StudioRunsScreen() {
  const history = useStudioRunHistory();
  const goBack = useSafeBack("/studio");
  // 32 is the padding of 16 on both sides. A width of 390 leaves 390 - 32 - 20 = 338 for three
  // cards, so each is 112 wide. Rounding down keeps a row from exceeding the screen.
  const size = Math.floor((useWindowDimensions().width - 32 - GAP * (COLUMNS - 1)) / COLUMNS);
  // The error line appears only while there are no runs to show, so a failed poll or next page
  // leaves the loaded grid in place. An empty but successful reply goes to the grid, which has its
  // own empty state.
  return (
    <View className="flex-1 bg-background">
      <StudioHeader title="ساخت‌های شما" onBack={goBack} />
      {history.runs.length === 0 && history.isError ? (
        <RetryLine text="دریافت ساخت‌ها ناموفق بود؛ تلاش دوباره" onRetry={() => void history.refetch()} />
      ) : history.data ? (
        <RunGrid history={history} size={size} />
      ) : (
        <LoadingGroup label="دریافت ساخت‌ها" className="flex-row-reverse flex-wrap gap-2.5 p-4">
          {Array.from({ length: 9 }, (_, card) => card).map((card) => (
            <View key={card} style={{ width: size, height: size + 44 }}>
              <Bar className="h-full w-full rounded-2xl" />
            </View>
          ))}
        </LoadingGroup>
      )}
    </View>
  );
}

type RunGridProps = { history: ReturnType<typeof useStudioRunHistory>; size: number };

function RunGrid({ history, size }: RunGridProps) {
  const router = useRouter();
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const { isRefreshing, refresh } = useRefresh(history);
  // `activeIds` is also passed as `extraData`, because a card's `active` flag depends on it and
  // not on the item alone.
  const { runs, activeIds } = history;
  // `push` keeps this screen in the stack, so going back from the run returns to the list.
  const open = (run: StudioRun) => {
    haptic.impact();
    router.push(studioRunHref(run));
  };
  return (
    <FlatList
      data={runs}
      numColumns={COLUMNS}
      keyExtractor={({ id }) => String(id)}
      extraData={activeIds}
      renderItem={({ item }) => (
        <StudioRunCard run={item} size={size} active={activeIds.includes(item.id)} onOpen={open} />
      )}
      columnWrapperStyle={ROW}
      contentContainerStyle={{ padding: 16, gap: 14, paddingBottom: bottom + 16 }}
      onEndReachedThreshold={0.5}
      onEndReached={() => loadMore(history)}
      refreshControl={
        <RefreshControl
          refreshing={isRefreshing}
          tintColor={colors.accent}
          colors={[colors.accent]}
          onRefresh={refresh}
        />
      }
      ListEmptyComponent={<EmptyState icon={Images} title="هنوز تصویری در استودیو نساخته‌اید." />}
      ListFooterComponent={<MoreRows pages={history} />}
    />
  );
}

/**
 * The gap must be the one used in the width calculation; a larger one would make three cards too
 * wide for the row.
 */
const ROW = { flexDirection: "row-reverse", gap: GAP } as const;
