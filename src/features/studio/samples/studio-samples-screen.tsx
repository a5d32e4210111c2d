/*
 * Lists the samples for the format in the route, filters them by tag and passes on the one chosen.
 * Samples and tags both come from the same query result, so a refresh updates the two together.
 * Normally a choice pushes the editor with the preset's id; when picking, it goes into a shared
 * store and the screen closes.
 */
import { useLocalSearchParams, useRouter } from "expo-router";
import { useState } from "react";
import { View } from "react-native";
import { studioOperationPathname } from "@/domain/studio/flow-steps";
import { useRefresh } from "@/ui/list/use-refresh";
import { useSafeBack } from "@/ui/use-safe-back";
import { RetryLine } from "../awaited-record";
import { StudioHeader } from "../frame/studio-header";
import { SampleGrid, SampleGridSkeleton } from "./sample-grid";
import { useStudioSamplePickStore } from "./sample-pick-store";
import { ALL_TAGS, SampleTagStrip, sampleTags } from "./sample-tag-strip";
import { useStudioSocialPresets } from "./social-presets";

/**
 * Shows all samples for posts or stories. The chosen sample opens a new post or story or, with `pick=1`, is returned to
 * the editor that opened this screen.
 */
export function StudioSamplesScreen() {
  const params = useLocalSearchParams<{ format?: string; pick?: string }>();
  // A missing or unknown format counts as a post.
  const format = params.format === "STORY" ? "STORY" : "POST";
  const isPicking = params.pick === "1";
  const router = useRouter();
  const goBack = useSafeBack("/studio");

  const presets = useStudioSocialPresets(format);
  const { isRefreshing, refresh } = useRefresh(presets);
  // Goes up with each pull to refresh, which makes the sample cards load their pictures again even
  // if the URLs are unchanged.
  const [refreshKey, setRefreshKey] = useState(0);
  const samples = presets.data?.samples ?? [];
  // Includes `ALL_TAGS`, so a single real tag gives a length of 2 and no strip. Two real tags give
  // 3, and the strip appears.
  const tags = sampleTags(samples);
  const [chosenTag, setChosenTag] = useState(ALL_TAGS);
  // A refresh can remove the chosen tag. Falling back to all samples avoids an empty grid with no
  // tag marked; the state keeps the choice, so it applies again if the tag returns.
  const tag = tags.includes(chosenTag) ? chosenTag : ALL_TAGS;

  // Without a `presetId`, the editor opens with no sample chosen.
  const openMaker = (choice: { presetId?: string } = {}) =>
    router.push({
      pathname: studioOperationPathname("SOCIAL_CONTENT", format),
      params: { mode: "SOCIAL_CONTENT", format, ...choice },
    });
  const choose = (presetId: string) => {
    if (!isPicking) return openMaker({ presetId });
    // Set before going back, so that the pick is in the store when the editor is shown again.
    useStudioSamplePickStore.getState().setPick({ format, presetId });
    goBack();
  };

  return (
    <View className="flex-1 bg-background">
      <StudioHeader
        title={isPicking ? "انتخاب نمونه" : format === "STORY" ? "نمونه‌های استوری" : "نمونه‌های پست"}
        onBack={goBack}
      />
      {tags.length > 2 ? <SampleTagStrip tags={tags} chosen={tag} onChoose={setChosenTag} /> : null}
      {presets.isLoadingError ? (
        <RetryLine text="دریافت نمونه‌ها ناموفق بود؛ تلاش دوباره" onRetry={() => void presets.refetch()} />
      ) : presets.data ? (
        <SampleGrid
          // `FlatList` cannot change its number of columns, so each format needs its own list.
          key={format}
          format={format}
          samples={
            samples.length > 0
              ? samples.filter(({ tags: own }) => tag === ALL_TAGS || own?.includes(tag))
              : null
          }
          isRefreshing={isRefreshing}
          refreshKey={refreshKey}
          onRefresh={() => {
            setRefreshKey((key) => key + 1);
            void refresh();
          }}
          onChoose={choose}
          onStartBlank={() => (isPicking ? goBack() : openMaker())}
        />
      ) : (
        <SampleGridSkeleton format={format} />
      )}
    </View>
  );
}
