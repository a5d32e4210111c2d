/*
 * Shows the newest part of the recent runs as a sideways row of cards that ends in a card for the
 * full list. The parent owns the data: `runs`, `activeIds` and `unseen` fit what
 * `useStudioRecentRuns` returns, and taps go back through `onOpen` and `onMore`. The heading and
 * the last card both call `onMore`.
 */
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { Pressable, View } from "react-native";
import type { StudioRun } from "@/domain/studio/run";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { SideScroll } from "@/ui/side-scroll";
import { Text } from "@/ui/text";
import { SeeAllCard } from "../see-all-card";
import { StudioRunCard } from "./studio-run-card";

const CARD_SIZE = 104;
/**
 * Later runs are cut off here and can be reached only through `onMore`. With 20 runs, the row has
 * six run cards and the closing card.
 */
const MOST_CARDS = 6;
const SEE_ALL = "مشاهده همه ساخت‌ها";

type StudioRecentRunsRowProps = {
  runs: readonly StudioRun[];
  activeIds: readonly number[];
  unseen: ReadonlySet<number>;
  onOpen: (run: StudioRun) => void;
  onMore: () => void;
  /** Horizontal padding; 0 if the container has its own. */
  inset?: number;
};

export function StudioRecentRunsRow({
  runs,
  activeIds,
  unseen,
  onOpen,
  onMore,
  inset = 16,
}: StudioRecentRunsRowProps) {
  // Without runs the heading disappears too, so the parent needs no check of its own.
  if (runs.length === 0) return null;
  return (
    <View className="gap-3">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={SEE_ALL}
        onPress={onMore}
        className="-my-2 min-h-10 flex-row-reverse items-center gap-1 self-end active:opacity-60"
        style={{ marginHorizontal: inset }}
      >
        <Text className="font-bold text-[15px]">ساخت‌های اخیر</Text>
        <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />
      </Pressable>
      <SideScroll inset={inset}>
        {runs.slice(0, MOST_CARDS).map((run) => (
          <StudioRunCard
            key={run.id}
            run={run}
            size={CARD_SIZE}
            active={activeIds.includes(run.id)}
            fresh={unseen.has(run.id)}
            onOpen={onOpen}
          />
        ))}
        <SeeAllCard key="more" accessibilityLabel={SEE_ALL} height={CARD_SIZE} onPress={onMore} />
      </SideScroll>
    </View>
  );
}
