/*
 * Lays out the sample rows of the studio home and connects each card to the opening it starts.
 * Availability decides which rows exist, while the queries fill them and supply their loading and
 * error state. Staging and banner samples are the example cards of their operations; stories,
 * posts and virtual models have queries of their own. Small helpers at the end bring these sources
 * into the one shape that the sample section takes.
 */
import type { StudioExampleCard } from "@/domain/studio/operations";
import { CUSTOM_SAMPLE_ID } from "../flows/sample/sample-choices";
import { CUSTOM_STORY_ID } from "../flows/story/story-rules";
import type { useStudioOperations } from "../operations";
import type { useStudioVirtualPresets } from "../samples/presets";
import type { useStudioSocialPresets } from "../samples/social-presets";
import { StudioSampleSection } from "../samples/studio-sample-section";
import { studioCardWidths } from "./card-widths";
import {
  STUDIO_BANNER_ASPECT_RATIO,
  STUDIO_PLACEHOLDER_BANNERS,
  STUDIO_PLACEHOLDER_POST_ASPECT_RATIO,
  STUDIO_PLACEHOLDER_POSTS,
  STUDIO_PLACEHOLDER_STORIES,
  STUDIO_PLACEHOLDER_STORY_ASPECT_RATIO,
} from "./placeholders";
import type { StudioOpenings, studioAvailability } from "./use-studio-openings";

type StudioHomeSamplesProps = {
  windowWidth: number;
  /**
   * Handed unchanged to each row, so one new value reaches them all.
   */
  refreshKey: number;
  availability: ReturnType<typeof studioAvailability>;
  open: StudioOpenings;
  operations: ReturnType<typeof useStudioOperations>;
  stories: ReturnType<typeof useStudioSocialPresets>;
  posts: ReturnType<typeof useStudioSocialPresets>;
  /**
   * Holds more than the row shows: only entries of kind VIRTUAL_MODEL that have a preview picture
   * become cards.
   */
  virtualPresets: ReturnType<typeof useStudioVirtualPresets>;
};

/** Rows of samples, one for each kind of picture that is currently available. */
export function StudioHomeSamples(props: StudioHomeSamplesProps) {
  const { windowWidth, refreshKey, availability, open, operations, stories, posts, virtualPresets } = props;
  const { byType, isLive } = availability;
  // The virtual model row reuses the staging width, as both show square cards.
  const widths = studioCardWidths(windowWidth);
  // Falls back to an empty list while the operation is unknown, so the ratio and the mapping below
  // need no further check.
  const banners = byType.get("BANNER_SLIDER")?.exampleCards ?? [];
  // Blank starts differ by row. Stories, staging and banners pass a reserved id in place of a
  // sample, while posts and virtual models pass no sample at all. Rows without placeholders,
  // staging and virtual models, have an `emptyText` instead.
  return (
    <>
      {isLive("SOCIAL_CONTENT") ? (
        <>
          <StudioSampleSection
            title="استوری"
            cardWidth={widths.story}
            aspectRatio={9 / 16}
            presets={stories.data?.samples ?? []}
            {...loading(stories)}
            onSelectPreset={(sample) => open.social("STORY", sample)}
            onStartBlank={() => open.social("STORY", { id: CUSTOM_STORY_ID })}
            onMore={() => open.samples("STORY")}
            placeholders={STORIES}
            refreshKey={refreshKey}
          />
          <StudioSampleSection
            title="پست"
            cardWidth={widths.post}
            aspectRatio={4 / 5}
            presets={posts.data?.samples ?? []}
            {...loading(posts)}
            onSelectPreset={(sample) => open.social("POST", sample)}
            onStartBlank={() => open.social("POST")}
            onMore={() => open.samples("POST")}
            placeholders={POSTS}
            refreshKey={refreshKey}
          />
        </>
      ) : null}
      {isLive("PRODUCT_STAGING") ? (
        <StudioSampleSection
          title="استیج محصول"
          cardWidth={widths.staging}
          aspectRatio={1}
          presets={(byType.get("PRODUCT_STAGING")?.exampleCards ?? []).map(toSample)}
          {...loading(operations)}
          onSelectPreset={open.staging}
          onStartBlank={() => open.staging({ id: CUSTOM_SAMPLE_ID })}
          emptyText="هنوز نمونه‌ای برای استیج محصول اضافه نشده است."
          refreshKey={refreshKey}
        />
      ) : null}
      {isLive("BANNER_SLIDER") ? (
        <StudioSampleSection
          title="بنر و اسلایدر"
          cardWidth={widths.banner}
          aspectRatio={bannerRatio(banners[0])}
          presets={banners.map(toSample)}
          {...loading(operations)}
          onSelectPreset={open.banner}
          onStartBlank={() => open.banner({ id: CUSTOM_SAMPLE_ID })}
          placeholders={BANNERS}
          refreshKey={refreshKey}
        />
      ) : null}
      {isLive("VIRTUAL_MODEL") ? (
        <StudioSampleSection
          title="مدل مجازی"
          cardWidth={widths.staging}
          aspectRatio={1}
          presets={(virtualPresets.data ?? [])
            .filter(({ kind, previewUrl }) => kind === "VIRTUAL_MODEL" && previewUrl)
            .map(toSample)}
          {...loading(virtualPresets)}
          onSelectPreset={open.virtualModel}
          onStartBlank={() => open.virtualModel()}
          emptyText="هنوز مدلی اضافه نشده است."
          refreshKey={refreshKey}
        />
      ) : null}
    </>
  );
}

type Named = { id: string; name: string; previewUrl: string | null };

/**
 * Example cards and virtual presets call their title `name`; the sample section expects `title`.
 * Other fields are dropped.
 */
const toSample = ({ id, name, previewUrl }: Named) => ({ id, title: name, previewUrl });

type Loading = { isLoading: boolean; isLoadingError: boolean; refetch: () => unknown };

/**
 * Spread into each row. In TanStack Query, whose result fields these match, `isLoadingError` means
 * that the first load failed. A failed refresh with samples already there is therefore not passed
 * on as an error.
 */
const loading = ({ isLoading, isLoadingError, refetch }: Loading) => ({
  isLoading,
  isError: isLoadingError,
  // `void` drops the result of `refetch`, so the handler returns nothing.
  onRetry: () => void refetch(),
});

/**
 * The first card sets the shape of the whole row: 1200 by 400 gives 3. A missing card, or a size
 * that is null or 0, also gives 3, which avoids a division by zero.
 */
const bannerRatio = (first: StudioExampleCard | undefined) =>
  first?.width && first.height ? first.width / first.height : 3;

/**
 * These three objects are created once, outside the component, so each render passes the same
 * reference. Each pairs the pictures with their own ratio, which can differ from the row's: posts
 * use 4 / 5 for samples but 4 / 3 here.
 */
const STORIES = { images: STUDIO_PLACEHOLDER_STORIES, aspectRatio: STUDIO_PLACEHOLDER_STORY_ASPECT_RATIO };
const POSTS = { images: STUDIO_PLACEHOLDER_POSTS, aspectRatio: STUDIO_PLACEHOLDER_POST_ASPECT_RATIO };
const BANNERS = { images: STUDIO_PLACEHOLDER_BANNERS, aspectRatio: STUDIO_BANNER_ASPECT_RATIO };
