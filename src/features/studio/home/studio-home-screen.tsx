/*
 * Gathers the data of the studio's start screen and passes it down to the rows. The operations are
 * first turned into an availability, and that into the `open` functions; the slides, tools and
 * samples receive both, so their taps end in one shared set of functions. A tap on a recent run
 * goes through `openRun` instead. The scroll view gets no automatic insets, so the slides can
 * reach the top edge, and the safe area is added by hand where it is needed.
 */
import { useRouter } from "expo-router";
import { useState } from "react";
import { RefreshControl, ScrollView, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { usePermissions } from "@/core/access/permission-checks";
import type { StudioRun } from "@/domain/studio/run";
import { haptic } from "@/ui/haptic";
import {
  SANDBOX_STRIP_HEADER_OFFSET,
  sandboxStripShownHook,
  sandboxStripSlot,
} from "@/ui/header/sandbox-strip-slot";
import { useRefresh } from "@/ui/list/use-refresh";
import { useStudioOperations } from "../operations";
import { useStudioRecentRuns } from "../runs/api";
import { studioRunHref } from "../runs/run-view";
import { StudioRecentRunsRow } from "../runs/studio-recent-runs-row";
import { useStudioHomeSlides, useStudioVirtualPresets } from "../samples/presets";
import { useStudioSocialPresets } from "../samples/social-presets";
import { StudioToolsRow } from "../tools/tools-row";
import { studioHomeSlides } from "./home-slides";
import { studioHomeTools } from "./home-tools";
import { StudioHomeSamples } from "./studio-home-samples";
import { StudioHomeSlider } from "./studio-home-slider";
import { studioAvailability, useStudioOpenings } from "./use-studio-openings";

/** The studio's start screen: slides, tools, recent runs and samples. */
export function StudioHomeScreen() {
  const router = useRouter();
  const { width } = useWindowDimensions();
  const { top, bottom } = useSafeAreaInsets();
  // `unknown` counts as permitted for the tools row below: its flag is `unknown ||
  // can("products.view")`, so it is false only once the permissions are known and lack that one.
  const { unknown, can } = usePermissions();

  const operations = useStudioOperations();
  const slides = useStudioHomeSlides();
  const stories = useStudioSocialPresets("STORY");
  const posts = useStudioSocialPresets("POST");
  const virtualPresets = useStudioVirtualPresets();
  const recent = useStudioRecentRuns();
  // A new data source on this screen must also be passed here, or pulling down would leave it out.
  const { isRefreshing, refresh } = useRefresh(operations, slides, stories, posts, virtualPresets, recent);
  // Rises by one with each pull, so that the samples can tell one refresh from the next; the
  // number itself has no meaning.
  const [refreshKey, setRefreshKey] = useState(0);

  // `isSuccess` is false while loading and also after an error, even if older data is still there.
  // In both cases the tools stay open to taps instead of being blocked by a list that may be out
  // of date.
  const availability = studioAvailability(operations.data, operations.isSuccess);
  const open = useStudioOpenings(availability);
  const openRun = (run: StudioRun) => {
    haptic.impact();
    recent.forget(run.id);
    router.push(studioRunHref(run));
  };

  return (
    <View className="flex-1 bg-background">
      <SandboxStrip />
      <ScrollView
        showsVerticalScrollIndicator={false}
        contentInsetAdjustmentBehavior="never"
        contentContainerStyle={{ gap: 24, paddingBottom: bottom + 24 }}
        refreshControl={
          <RefreshControl
            refreshing={isRefreshing}
            progressViewOffset={top}
            onRefresh={() => {
              setRefreshKey((key) => key + 1);
              void refresh();
            }}
          />
        }
      >
        <StudioHomeSlider
          slides={studioHomeSlides(slides.data ?? [], availability.isLive, open)}
          width={width}
          height={Math.round((width * 9) / 16)}
          isLoading={slides.isLoading}
        />
        <StudioToolsRow tools={studioHomeTools(availability.isLive, open, unknown || can("products.view"))} />
        <StudioRecentRunsRow
          runs={recent.runs}
          activeIds={recent.activeIds}
          unseen={recent.unseen}
          onOpen={openRun}
          onMore={open.runs}
        />
        <StudioHomeSamples
          windowWidth={width}
          refreshKey={refreshKey}
          availability={availability}
          open={open}
          operations={operations}
          stories={stories}
          posts={posts}
          virtualPresets={virtualPresets}
        />
      </ScrollView>
    </View>
  );
}

/** In a practice copy of the shop, shows the strip that marks it as such, at the top of the screen. */
function SandboxStrip() {
  const { top } = useSafeAreaInsets();
  // The hook has to run on each render, so nothing may return before this call.
  if (!sandboxStripShownHook.call()) return null;
  // The strip sits above the scroll view, which adds no inset, so it makes room for the status bar
  // itself.
  return (
    <View className="px-4 pb-2" style={{ paddingTop: top + SANDBOX_STRIP_HEADER_OFFSET }}>
      {sandboxStripSlot.call()}
    </View>
  );
}
