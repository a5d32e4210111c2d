/*
 * Stacks the studio's picture, the switch between original and result, and at most one status
 * layer in a single frame. It holds no state of its own: the parent passes the picture's URL and
 * the flags, and gets presses back through callbacks. Later children are drawn above earlier ones,
 * so a status layer covers both the picture and the switch.
 */
import { Image } from "expo-image";
import ImageIcon from "lucide-react-native/icons/image";
import Plus from "lucide-react-native/icons/plus";
import { Pressable, StyleSheet, View } from "react-native";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { StudioBeforeAfterPill } from "../../flows/result/studio-before-after-pill";
import {
  ErrorOverlay,
  GenerationOverlay,
  type GenerationOverlayProps,
  UploadOverlay,
} from "./canvas-overlays";
import type { StageView } from "./use-editor-run";

/**
 * Takes the props of `GenerationOverlay` as well; the component gathers them in `generation` and
 * passes them on unread.
 */
type StudioCanvasProps = GenerationOverlayProps & {
  /**
   * Null shows the picker and makes the frame's border dashed.
   */
  imageUrl: string | null;
  stageView: StageView;
  /**
   * The switch is also hidden while an error is shown.
   */
  showStageToggle: boolean;
  onStageViewChange: (view: StageView) => void;
  onPickImage: () => void;
  isUploadingInput: boolean;
  isGenerating: boolean;
  errorMessage?: string | null;
  onRetry?: () => void;
};

/**
 * Shows the original or the finished picture, or a button to pick one if there is none. The progress of an upload or
 * run, or an error message, covers the picture.
 */
export function StudioCanvas({
  imageUrl,
  stageView,
  showStageToggle,
  onStageViewChange,
  onPickImage,
  isUploadingInput,
  isGenerating,
  errorMessage,
  onRetry,
  ...generation
}: StudioCanvasProps) {
  const { colors } = useTheme();
  // A new upload or run hides the message of the previous attempt, even if the parent has not
  // cleared it yet. This also keeps the error from being stacked on a progress layer. If both
  // flags are set, the upload layer wins below.
  const failure = isGenerating || isUploadingInput ? null : errorMessage;
  return (
    <View
      className="flex-1 overflow-hidden rounded-2xl bg-surface"
      style={{ borderWidth: 1, borderColor: colors.border, borderStyle: imageUrl ? "solid" : "dashed" }}
    >
      {imageUrl ? (
        <Image
          source={{ uri: imageUrl }}
          style={StyleSheet.absoluteFill}
          contentFit="contain"
          transition={200}
          accessibilityIgnoresInvertColors
        />
      ) : (
        <EmptyPicker onPress={onPickImage} />
      )}
      {showStageToggle && !failure ? (
        <StudioBeforeAfterPill
          showsOriginal={stageView === "original"}
          originalLabel="اصلی"
          resultLabel="خروجی"
          onChange={(showsOriginal) => onStageViewChange(showsOriginal ? "original" : "output")}
        />
      ) : null}
      {isUploadingInput ? <UploadOverlay /> : isGenerating ? <GenerationOverlay {...generation} /> : null}
      {failure ? <ErrorOverlay message={failure} onRetry={onRetry} /> : null}
    </View>
  );
}

/**
 * Fills the frame, so a press anywhere in the empty canvas opens the picker; the pill at the
 * bottom only looks like a button and has no handler of its own.
 */
function EmptyPicker({ onPress }: { onPress: () => void }) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="انتخاب تصویر"
      onPress={onPress}
      className="flex-1 items-center justify-center gap-3 active:opacity-70"
    >
      <View className="h-16 w-16 items-center justify-center rounded-2xl bg-accent-soft">
        <Icon as={ImageIcon} size={ICON_SIZE.xl} color="accentSoftForeground" />
      </View>
      <Text className="text-center font-medium">تصویر ورودی را انتخاب کنید</Text>
      <View className="flex-row-reverse items-center gap-1.5 rounded-full bg-accent px-4 py-2">
        <Icon as={Plus} size={ICON_SIZE.sm} color="accentForeground" />
        <Text className="font-medium text-[13px] text-accent-foreground">انتخاب تصویر</Text>
      </View>
    </Pressable>
  );
}
