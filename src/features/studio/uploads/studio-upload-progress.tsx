/*
 * Shows the state of an upload on top of its thumbnail. The queue's `status` picks the view:
 * nothing once the picture is ready, a retry button after an error, and otherwise a ring. Inside
 * the ring stands the percentage, or a spinner while no number is known or the server is storing
 * the file.
 */
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import Svg, { Circle } from "react-native-svg";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { isStudioUploadReady, type StudioInputImage } from "./upload-queue";

const SIZE = 48;
const STROKE = 3;
/**
 * A stroke is centred on its path, so half of it lies outside the radius: 22.5 plus 1.5 is 24,
 * exactly half of `SIZE`. A larger radius would be clipped.
 */
const RADIUS = (SIZE - STROKE) / 2;
/**
 * The circumference, about 141.4, which turns a percentage into a length of arc.
 */
const LENGTH = 2 * Math.PI * RADIUS;

/** Covers a thumbnail until its picture is uploaded: shows the progress, or a retry button after an error. */
export function StudioUploadProgress({ image, onRetry }: { image: StudioInputImage; onRetry: () => void }) {
  if (isStudioUploadReady(image)) return null;
  // The wrapper and the veil let touches through to the thumbnail; only the retry button catches
  // them.
  return (
    <View className="items-center justify-center" style={StyleSheet.absoluteFill} pointerEvents="box-none">
      <View className="bg-surface opacity-70" style={StyleSheet.absoluteFill} pointerEvents="none" />
      {image.status === "error" ? <Retry error={image.error} onPress={onRetry} /> : <Ring image={image} />}
    </View>
  );
}

/**
 * The cause of the error is only in the accessibility label, since the thumbnail has room for one
 * short line.
 */
function Retry({ error, onPress }: { error?: string; onPress: () => void }) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={error ? `${error}؛ تلاش دوباره` : "تلاش دوباره برای بارگذاری"}
      className="min-h-10 items-center justify-center"
      onPress={onPress}
    >
      <Icon as={RefreshCw} size={20} />
      <Text numberOfLines={1} className="text-center font-medium text-[10px]">
        تلاش دوباره
      </Text>
    </Pressable>
  );
}

/**
 * The dash is as long as the whole circle and is shifted out of sight by the part still to come:
 * at 25 percent the offset is about 106 and 35.3 is visible. Circles start at three o'clock, so a
 * turn of -90 degrees moves the start to the top. Unknown progress counts as zero here.
 */
function Ring({ image: { status, progress } }: { image: StudioInputImage }) {
  const { colors } = useTheme();
  const isStoring = status === "processing";
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={isStoring ? "در حال ثبت تصویر" : "بارگذاری تصویر"}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={progress}
      className="items-center justify-center"
      style={{ width: SIZE, height: SIZE }}
      pointerEvents="none"
    >
      <Svg width={SIZE} height={SIZE} style={StyleSheet.absoluteFill}>
        <Circle {...CIRCLE} stroke={colors.border} />
        <Circle
          {...CIRCLE}
          stroke={colors.accent}
          strokeLinecap="round"
          strokeDasharray={`${LENGTH}`}
          strokeDashoffset={LENGTH * (1 - (progress ?? 0) / 100)}
          transform={`rotate(-90 ${SIZE / 2} ${SIZE / 2})`}
        />
      </Svg>
      {isStoring || progress === undefined ? (
        <ActivityIndicator size="small" color={colors.accent} />
      ) : (
        <Text className="text-center font-medium text-[10px]">
          {convertEnglishToPersian(String(Math.trunc(progress)))}٪
        </Text>
      )}
    </View>
  );
}

/**
 * Shared by the track and the arc so that they coincide. It may stand below `Ring`, because it is
 * read only on rendering.
 */
const CIRCLE = { cx: SIZE / 2, cy: SIZE / 2, r: RADIUS, strokeWidth: STROKE, fill: "none" };
