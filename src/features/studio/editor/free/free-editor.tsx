/*
 * Lays out the screen on which one photo is edited, from the tool rail down to the generate
 * button. `useFreeEditor` holds the state; the rail, canvas, settings and button read from that
 * one object and send changes back through it. While the keyboard is open, the rail and the
 * photo's actions are removed to leave room for typing.
 */
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import type { StudioAsset } from "@/domain/studio/run";
import { ImagePickerBottomSheet } from "@/media/pictures/image-picker-bottom-sheet";
import { KeyboardAvoidingView } from "@/ui/keyboard";
import { Toast } from "@/ui/toast";
import { useKeyboardHeight } from "@/ui/use-keyboard-height";
import { StudioHeader } from "../../frame/studio-header";
import type { EditorLaunch } from "../editor-params";
import { useGiveToProduct } from "../use-give-to-product";
import { StudioCanvas } from "./canvas";
import { StudioGenerateBar } from "./generate-bar";
import { ImageActions } from "./image-actions";
import { railToolsOf } from "./rail-tools";
import { StudioSettingsPanel } from "./settings/settings-panel";
import { type StudioRailTool, StudioToolRail } from "./tool-rail";
import { type FreeEditorState, useFreeEditor } from "./use-free-editor";

type FreeEditorProps = {
  launch: EditorLaunch;
  onBack: () => void;
  /** Called when the user selects the tool for posts. Posts have their own editor, which continues with `photo`. */
  onOpenPost: (post: { photo: StudioAsset | null }) => void;
};

/** Minimum height of the photo while the keyboard is closed. On a small phone, the settings below shrink and scroll. */
const LEAST_CANVAS = 148;

/** Lets the user apply the studio's tools to one photo, without guided steps. */
export function FreeEditor({ launch, onBack, onOpenPost }: FreeEditorProps) {
  const editor = useFreeEditor(launch);
  const { work, image, editorRun, isGenerating } = editor;
  const { bottom } = useSafeAreaInsets();
  // Besides hiding parts, typing lifts the canvas's minimum height and sets the bar's bottom inset
  // to 0, since the keyboard then covers the bottom edge.
  const isTyping = useKeyboardHeight() > 0;
  // The caller below passes "OTHER" for the output of a VIRTUAL_MODEL run and "PRODUCT" for the
  // rest. It reads the type from the run and not from `work.mode`, because switching tools keeps a
  // run that did not fail, so the two can differ.
  const giveToProduct = useGiveToProduct(launch.sourceProductId);

  const selectTool = (tool: StudioRailTool) => {
    // The order of the flags matters only for the text. A tool with `disabled` true, `selectable`
    // true and `comingSoon` false gets the second message; a tool that is coming soon or not
    // selectable gets the first, even if it is disabled too.
    if (tool.comingSoon || tool.disabled || !tool.selectable) {
      const text2 =
        tool.comingSoon || !tool.selectable
          ? "این ابزار به‌زودی فعال می‌شود."
          : "این ابزار فعلاً در دسترس نیست.";
      return void Toast.show({ type: "info", text1: "استودیو", text2 });
    }
    // Returns before `editor.change`, so a tap on this tool leaves the mode and the run of this
    // editor as they were.
    if (tool.value === "SOCIAL_CONTENT") return onOpenPost({ photo: work.image });
    // Drop a failed run, because its error does not apply to the newly selected tool.
    editor.change({ mode: tool.value, runId: editorRun.failure ? null : work.runId });
  };

  // The generate bar gets no reason during a run or an upload, or before the operations have
  // loaded, although `editor.reason` can still disable its button then.
  return (
    <KeyboardAvoidingView behavior="padding" className="flex-1 bg-background">
      <StudioHeader title="استودیو" onBack={onBack} />
      {isTyping ? null : (
        <StudioToolRail
          tools={railToolsOf(editor.operations.data)}
          selectedMode={work.mode}
          onSelect={selectTool}
          disabled={isGenerating || image.isUploading}
        />
      )}
      <View className="flex-1 px-4" style={{ minHeight: isTyping ? 0 : LEAST_CANVAS }}>
        <Canvas editor={editor} />
      </View>
      {work.image && !isTyping ? (
        <ImageActions
          output={editorRun.output}
          disabled={isGenerating || image.isUploading}
          onReplace={image.pick}
          onGiveToProduct={
            launch.sourceProductId
              ? (output) =>
                  giveToProduct(
                    output,
                    editorRun.run?.operationType === "VIRTUAL_MODEL" ? "OTHER" : "PRODUCT",
                  )
              : undefined
          }
        />
      ) : (
        <View className="h-3" />
      )}
      <StudioSettingsPanel editor={editor} />
      <StudioGenerateBar
        disabled={editor.reason !== null || image.isUploading}
        disabledReason={isGenerating || image.isUploading || !editor.operations.data ? null : editor.reason}
        isGenerating={isGenerating}
        onPress={editor.handleGenerate}
        bottomInset={isTyping ? 0 : bottom}
      />
      <ImagePickerBottomSheet
        isOpen={image.isPicking}
        onOpenChange={image.setIsPicking}
        onSelect={image.take}
        includeBusinessGallery
      />
    </KeyboardAvoidingView>
  );
}

/**
 * Maps the editor's state to the canvas. `stageView` picks the output's or the photo's URL, and an
 * empty or missing one becomes null. The run's own estimate comes before that of the operation,
 * and `createdAt` stands in for a missing start time.
 */
function Canvas({ editor }: { editor: FreeEditorState }) {
  const { work, image, editorRun, operation, isGenerating } = editor;
  const { run, output, stageView } = editorRun;
  // A run that could not be read is loaded again instead of starting another one. That reload is
  // offered even while `editor.reason` forbids generating; the other kind of retry needs the
  // reason to be null.
  const retry = editorRun.isUnreadable ? editorRun.reload : editor.handleGenerate;
  return (
    <StudioCanvas
      imageUrl={(stageView === "output" ? output?.url : work.image?.url) || null}
      stageView={stageView}
      showStageToggle={Boolean(output && work.image?.url) && !isGenerating}
      onStageViewChange={editorRun.setStageView}
      onPickImage={image.pick}
      isUploadingInput={image.isUploading}
      isGenerating={isGenerating}
      operationType={work.mode}
      runStatus={run?.status}
      estimatedSeconds={run?.estimatedSeconds ?? operation?.estimatedSeconds}
      runStartedAt={run?.startedAt ?? run?.createdAt}
      errorMessage={editorRun.failure}
      onRetry={editorRun.isUnreadable || editor.reason === null ? retry : undefined}
    />
  );
}
