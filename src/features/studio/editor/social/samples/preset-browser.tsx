/*
 * Shows samples and the user's own prompts in a full-screen modal, as a grid with two cards per
 * row. The session supplies both lists and the chosen id, while the tab and the tag are local to
 * `Browser`. The list passes through the tab, then the tag, and then the grid, which falls back to
 * a note when nothing is left. Tapping a card stores the choice in the session and closes the
 * modal.
 */
import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { ActivityIndicator, FlatList, Modal, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { MobileScreenHeader, MobileScreenHeaderActionButton } from "@/ui/header/screen-header";
import { Icon } from "@/ui/icon";
import { CoverAfterClose, SecondTapCover } from "@/ui/second-tap-cover";
import { SegmentedTabs } from "@/ui/segmented-tabs";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useTheme } from "@/ui/theme/use-theme";
import { useWindow } from "@/ui/windows";
import { ALL_TAGS, SampleTagStrip, sampleTags } from "../../../samples/sample-tag-strip";
import type { StudioSocialPreset } from "../../../samples/social-preset";
import { NO_SOCIAL_SAMPLE_ID } from "../session/social-state";
import type { SocialSessionView } from "../session/use-social-session";
import { PresetCard } from "./preset-card";

const TABS = [
  { value: "samples", label: "نمونه‌ها" },
  { value: "mine", label: "پرامپت‌های من" },
] as const;

/**
 * Uses the same keys as the tab values, so title and empty text can be looked up by the current
 * tab.
 */
const TEXTS = {
  samples: {
    title: "انتخاب نمونه",
    empty: "نمونه‌ای در دسترس نیست. دستور دلخواه خود را بنویسید.",
  },
  mine: {
    title: "پرامپت‌های من",
    empty: "هنوز طرحی ذخیره نشده است. می‌توانید با دستور دلخواه تصویر بسازید.",
  },
};

/** The option to use no preset: the user describes the design instead. */
const NO_PRESET: StudioSocialPreset = {
  id: NO_SOCIAL_SAMPLE_ID,
  title: "بدون نمونه",
  previewUrl: null,
  source: "SEEDED",
  tags: ["اختصاصی"],
};

type PresetBrowserProps = {
  session: SocialSessionView;
  visible: boolean;
  onClose: () => void;
  /** Closes this list and opens the separate screen with all samples. */
  onShowAll: () => void;
  /** Left out when the user may not change saved prompts. */
  onRename?: (preset: StudioSocialPreset) => void;
};

/** Full-screen list of all presets for the current format (post or story). */
export function PresetBrowser({ visible, onClose, ...browser }: PresetBrowserProps) {
  useWindow(visible, onClose);
  const { colors } = useTheme();
  // The changing key gives the cover inside the modal a fresh instance each time `visible` flips.
  // The second cover sits outside the modal, because content of a closed modal is not on screen.
  return (
    <>
      <Modal visible={visible} animationType="slide" statusBarTranslucent onRequestClose={onClose}>
        <View className="flex-1" style={{ backgroundColor: colors.background }}>
          <Browser {...browser} onClose={onClose} />
        </View>
        <SecondTapCover key={String(visible)} />
      </Modal>
      <CoverAfterClose isOpen={visible} />
    </>
  );
}

function Browser({ session, onClose, onShowAll, onRename }: Omit<PresetBrowserProps, "visible">) {
  const { state, presets, choosePreset } = session;
  const [tab, setTab] = useState<"samples" | "mine">("samples");
  const [chosenTag, setChosenTag] = useState(ALL_TAGS);
  // Missing data counts as an empty list, so loading and failure also reach the grid with no
  // presets, and `GridNote` tells the cases apart.
  const all = (tab === "samples" ? presets.data?.samples : presets.data?.myPrompts) ?? [];
  const tags = sampleTags(all);
  // The chosen tag may vanish when the list is loaded again, for example after its last preset was
  // deleted. The filter then falls back to all presets instead of leaving an empty grid.
  const tag = tags.includes(chosenTag) ? chosenTag : ALL_TAGS;
  // A preset without tags is found only under `ALL_TAGS`.
  const shown = tag === ALL_TAGS ? all : all.filter((preset) => preset.tags?.includes(tag));

  // The card for no preset comes first, but only on the samples tab, without a tag filter and when
  // samples exist. Added to an empty list, it would count as content and hide the spinner, the
  // retry link and the empty text. The ratio is width to height: at 0.5625, a card 90 wide gets a
  // preview 160 high.
  return (
    <>
      <MobileScreenHeader
        title={TEXTS[tab].title}
        rightAction={
          <MobileScreenHeaderActionButton accessibilityLabel="بستن انتخاب نمونه" onPress={onClose}>
            <Icon as={X} />
          </MobileScreenHeaderActionButton>
        }
        leftAction={
          tab === "samples" ? <TextLink label="همه نمونه‌ها" onPress={onShowAll} className="px-0" /> : null
        }
      />
      <View className="px-4 pt-3">
        <SegmentedTabs
          accessibilityLabel="نمونه‌ها و پرامپت‌ها"
          options={TABS}
          value={tab}
          onChange={(next) => {
            setTab(next);
            // Each tab has its own tags, so the filter starts over with the new list.
            setChosenTag(ALL_TAGS);
          }}
        />
      </View>
      {tags.length > 1 ? <SampleTagStrip tags={tags} chosen={tag} onChoose={setChosenTag} /> : null}
      <PresetGrid
        presets={tab === "samples" && all.length > 0 && tag === ALL_TAGS ? [NO_PRESET, ...shown] : shown}
        ratio={state.format === "STORY" ? 0.5625 : 0.8}
        chosenId={state.selectedPresetId}
        onChoose={(id) => {
          // The choice goes to the session before the modal closes, and the card for no preset
          // takes the same path with its own id.
          choosePreset(id);
          onClose();
        }}
        onRename={onRename}
      >
        <GridNote
          query={presets}
          text={all.length === 0 ? TEXTS[tab].empty : "برای این برچسب نمونه‌ای پیدا نشد."}
        />
      </PresetGrid>
    </>
  );
}

type PresetGridProps = {
  presets: readonly StudioSocialPreset[];
  ratio: number;
  chosenId: string;
  onChoose: (id: string) => void;
  onRename?: (preset: StudioSocialPreset) => void;
  /** Shown if there are no presets. */
  children: React.ReactElement;
};

/**
 * The grid does its own pairing, so each list item is a row and not a single preset.
 */
function PresetGrid({ presets, ratio, chosenId, onChoose, onRename, children }: PresetGridProps) {
  const { bottom } = useSafeAreaInsets();
  // Five presets give ceil(5 / 2) = 3 rows, with the slices 0–2, 2–4 and 4–6; the last slice stops
  // at the end and holds one preset. No presets give no rows, which makes the list show
  // `children`.
  const rows = Array.from({ length: Math.ceil(presets.length / 2) }, (_, row) =>
    presets.slice(row * 2, row * 2 + 2),
  );
  // A row takes its key from its first preset, which exists because no row is empty. A row with
  // one card gets an empty filler, so that the card keeps half the width instead of stretching.
  // Holding a card does something only if the preset is editable and the caller passed `onRename`.
  return (
    <FlatList
      data={rows}
      keyExtractor={([first]) => first.id}
      ListEmptyComponent={children}
      contentContainerStyle={{ padding: 16, gap: 12, paddingBottom: bottom + 24 }}
      renderItem={({ item: row }) => (
        <View className="flex-row-reverse gap-3">
          {row.map((preset) => (
            <PresetCard
              key={preset.id}
              preset={preset}
              ratio={ratio}
              isChosen={preset.id === chosenId}
              onPress={() => onChoose(preset.id)}
              onLongPress={preset.editable && onRename ? () => onRename(preset) : undefined}
            />
          ))}
          {row.length === 1 ? <View className="flex-1" /> : null}
        </View>
      )}
    />
  );
}

function GridNote({ query, text }: { query: SocialSessionView["presets"]; text: string }) {
  const { colors } = useTheme();
  // Failure is checked before missing data, because a first request that failed has no data either
  // and would otherwise show the spinner instead of the retry link.
  if (query.isError) {
    return <TextLink label="دریافت نمونه‌ها ناموفق بود؛ تلاش دوباره" onPress={() => void query.refetch()} />;
  }
  if (!query.data) {
    return <ActivityIndicator accessibilityLabel="دریافت نمونه‌ها" className="py-16" color={colors.accent} />;
  }
  // Reached only with data present, so an empty grid here means that the tab or the tag has no
  // presets.
  return <Text className="px-6 py-16 text-center text-muted-foreground">{text}</Text>;
}
