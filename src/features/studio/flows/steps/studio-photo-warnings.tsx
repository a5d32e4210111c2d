/*
 * Collects the warnings of all the given photos into one alert box, and renders nothing if there
 * are none.
 */
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { View } from "react-native";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { StudioInputImage } from "../../uploads/upload-queue";

/** The server's warnings about the photos, without duplicates. */
export function StudioPhotoWarnings({ images }: { images: readonly Pick<StudioInputImage, "warnings">[] }) {
  // A photo without `warnings` adds nothing. The set drops repeated texts, so two photos with the
  // same warning give one row, and each text can serve as a unique React key below.
  const texts = [...new Set(images.flatMap(({ warnings }) => warnings ?? []))];
  if (texts.length === 0) return null;
  return (
    <View
      accessibilityRole="alert"
      className="mx-4 gap-2 rounded-[14px] border border-border bg-surface-secondary p-3"
    >
      {texts.map((text) => (
        <View key={text} className="flex-row-reverse items-start gap-2">
          <View className="pt-0.5">
            <Icon as={TriangleAlert} size={ICON_SIZE.sm} color="mutedForeground" />
          </View>
          <Text className="flex-1 text-[13px] leading-[21px]">{text}</Text>
        </View>
      ))}
    </View>
  );
}
