/*
 * Draws the grey shapes that stand in for the home tab's content while it loads. The exported
 * components each wrap their shapes in a single Placeholder, which supplies the pulse and the
 * accessibility label, while the inner pieces only lay out blocks.
 */
import { View } from "react-native";
import { HomeCard } from "./home-section";
import { Block, Placeholder, TextBlocks } from "./pulse-blocks";
import { SPARKLINE_HEIGHT, SPARKLINE_WIDTH } from "./sparkline";

/**
 * Shared by the lane rows and the last card of the skeleton, so both keep the same minimum height
 * and spacing.
 */
const ROW = "min-h-[60px] flex-row-reverse items-center gap-3 px-4 py-3";
/**
 * Gives the indexes to map over: times(3) is [0, 1, 2]. They can serve as React keys because the
 * rows are identical and don't change order.
 */
const times = (count: number) => Array.from({ length: count }, (_, index) => index);

/**
 * Has no Placeholder of its own, so whoever uses it must supply one. That lets HomeSkeleton
 * include a lane without nesting a second pulse inside its own.
 */
function LaneBlocks({ rows }: { rows: number }) {
  return (
    <View className="gap-3">
      <View className="items-end px-1">
        <Block width={110} height={16} />
      </View>
      <HomeCard>
        {times(rows).map((row) => (
          <View key={row} className={ROW}>
            <Block width={8} height={8} radius={4} />
            <TextBlocks />
            <Block width={44} height={13} />
          </View>
        ))}
      </HomeCard>
    </View>
  );
}

/** Shown in place of a lane while the attention queue loads. */
export function AttentionLanePlaceholder({ rows = 3 }: { rows?: number }) {
  return (
    <Placeholder>
      <LaneBlocks rows={rows} />
    </Placeholder>
  );
}

/** Shown in place of the home tab's cards until its figures have loaded. */
export function HomeSkeleton() {
  // The chart block takes its size from the sparkline's own constants, so it keeps matching if the
  // chart's size changes.
  return (
    <Placeholder className="gap-5 p-4">
      <LaneBlocks rows={3} />
      <HomeCard>
        <View className="gap-3 p-4">
          <View className="flex-row-reverse items-center gap-3">
            <View className="flex-1 items-end gap-3">
              <Block width={80} height={12} />
              <Block width={150} height={24} />
            </View>
            <Block width={SPARKLINE_WIDTH} height={SPARKLINE_HEIGHT} />
          </View>
          <View className="items-end">
            <Block width={70} height={12} />
          </View>
        </View>
      </HomeCard>
      <View className="flex-row-reverse gap-2.5">
        {times(4).map((action) => (
          <View key={action} className="flex-1">
            <HomeCard>
              <View className="items-center gap-3 py-4">
                <Block width={40} height={40} radius={12} />
                <Block width={52} height={11} />
              </View>
            </HomeCard>
          </View>
        ))}
      </View>
      <View className="items-end px-1">
        <Block width={110} height={16} />
      </View>
      <HomeCard>
        {times(3).map((row) => (
          <View key={row} className={ROW}>
            <TextBlocks />
            <Block width={72} height={13} />
          </View>
        ))}
      </HomeCard>
    </Placeholder>
  );
}
