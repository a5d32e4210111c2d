/*
 * Shows the pictures of a run as full-width pages, with a header above and a strip of thumbnails
 * below. The generations are flattened into one list, and `selectedIndex` in the session state is
 * a position in that list. Swiping a page and tapping a thumbnail both end in the same `select`
 * function, so pager, header and strip follow one value. The text sheet opens from session state,
 * while the sheet for saving a prompt is controlled by local state here.
 */
import { useState } from "react";
import { ActivityIndicator, FlatList, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import type { StudioAsset } from "@/domain/studio/run";
import { AlertLine } from "@/ui/alert-line";
import { KeyboardAvoidingView } from "@/ui/keyboard";
import { TextLink } from "@/ui/text-link";
import { useTheme } from "@/ui/theme/use-theme";
import { useKeyboardHeight } from "@/ui/use-keyboard-height";
import type { SocialSessionView } from "../session/use-social-session";
import { flattenSocialGenerations, type SocialCandidateEntry } from "../version-helpers";
import { ResultHeader } from "./result-header";
import { ResultPage } from "./result-page";
import { SavePromptSheet } from "./save-prompt-sheet";
import { TextSheet } from "./text-sheet";
import { ThumbnailStrip } from "./thumbnail-strip";
import { useOutputFile } from "./use-output-file";
import { useResultPager } from "./use-result-pager";

type SocialResultProps = {
  session: SocialSessionView;
  onBack?: () => void;
  onOpenProjects: () => void;
  /** Left out when the editor was not opened for a product. */
  onAcceptCandidate?: (asset: StudioAsset) => void;
};

/** Every picture of a project, page by page. */
export function SocialResult({ session, onBack, onOpenProjects, onAcceptCandidate }: SocialResultProps) {
  const { state, set, run } = session;
  // Before the run is loaded this is an empty list, which `Pages` turns into a spinner.
  const entries = flattenSocialGenerations(run?.generations ?? []);
  // An index beyond the end gives undefined instead of an error; the header then gets a null asset
  // and the save sheet no iteration id.
  const selected = entries[state.selectedIndex]?.candidate;
  const [savesPrompt, setSavesPrompt] = useState(false);
  const select = (selectedIndex: number) => set({ selectedIndex });
  return (
    <KeyboardAvoidingView behavior="padding" className="flex-1 bg-background">
      <ResultHeader
        session={session}
        asset={selected?.outputAsset ?? null}
        onBack={onBack}
        onOpenProjects={onOpenProjects}
        onAcceptCandidate={onAcceptCandidate}
      />
      <Pages
        session={session}
        entries={entries}
        onSelect={select}
        onSavePrompt={() => setSavesPrompt(true)}
      />
      {session.isRunFailed ? (
        <TextLink label="اتصال برقرار نشد؛ تلاش دوباره برای دریافت وضعیت" onPress={session.refetchRun} />
      ) : null}
      <Footer session={session} entries={entries} onSelect={select} />
      <TextSheet session={session} />
      <SavePromptSheet
        visible={savesPrompt}
        onClose={() => setSavesPrompt(false)}
        iterationId={selected?.id}
      />
    </KeyboardAvoidingView>
  );
}

type PagesProps = {
  session: SocialSessionView;
  entries: SocialCandidateEntry[];
  onSelect: (index: number) => void;
  onSavePrompt: () => void;
};

function Pages({ session, entries, onSelect, onSavePrompt }: PagesProps) {
  const { colors } = useTheme();
  const { width } = useWindowDimensions();
  // In a horizontal list, a page is only as high as its content, so it gets the measured height of the list.
  const [height, setHeight] = useState(0);
  const { selectedIndex } = session.state;
  // Created once here and handed to each page, because the lock against parallel saves and shares
  // lives inside the hook. A call per page would give each page its own lock.
  const file = useOutputFile();
  const pager = useResultPager(selectedIndex, width, onSelect);
  // This early return has to stay below the hooks, since React needs the same hooks to run on each
  // render, with or without entries.
  if (entries.length === 0) return <ActivityIndicator className="flex-1" color={colors.accent} />;
  // Each page is exactly one window wide, so the layout can be computed without measuring: at
  // width 400, page 2 starts at offset 800. The list needs that to open directly on
  // `initialScrollIndex`, which is capped at the last entry. `extraData` names the session and the
  // measured height because the list would not redraw its pages for a change outside `data`. Pages
  // other than the selected one are hidden from screen readers.
  return (
    <FlatList
      {...pager}
      horizontal
      pagingEnabled
      data={entries}
      keyExtractor={({ candidate }) => candidate.id}
      getItemLayout={(_, index) => ({ length: width, offset: width * index, index })}
      initialScrollIndex={Math.min(selectedIndex, entries.length - 1)}
      windowSize={3}
      scrollEventThrottle={32}
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={MIRRORED}
      onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
      extraData={[session, height]}
      renderItem={({ item, index }) => (
        <View aria-hidden={index !== selectedIndex} style={[MIRRORED, { width, height }]}>
          <ResultPage
            session={session}
            entry={item}
            isSelected={index === selectedIndex}
            file={file}
            onSavePrompt={onSavePrompt}
          />
        </View>
      )}
    />
  );
}

/** Mirrors the list, so that the first page is on the right, and mirrors each page back. */
const MIRRORED = { transform: [{ scaleX: -1 }] };

function Footer({ session: { state }, entries, onSelect }: Omit<PagesProps, "onSavePrompt">) {
  const { bottom } = useSafeAreaInsets();
  // While the keyboard is open, the strip and the status message give way to a small gap, which
  // leaves the height to the page being typed in.
  const isTyping = useKeyboardHeight() > 0;
  if (isTyping) return <View className="h-3" />;
  // The status message is left out while the text sheet is open, because that sheet shows the same
  // message itself.
  return (
    <View className="gap-2 pt-3" style={{ paddingBottom: bottom + 12 }}>
      <ThumbnailStrip entries={entries} selected={state.selectedIndex} onSelect={onSelect} />
      {state.statusMessage && !state.isSheetOpen ? (
        <AlertLine text={state.statusMessage} className="px-4" />
      ) : null}
    </View>
  );
}
