import { Image } from "expo-image";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import X from "lucide-react-native/icons/x";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { Icon } from "@/ui/icon";
import { useTheme } from "@/ui/theme/use-theme";
import type { BlockUploadItem } from "../answers/upload-block-photo";

type UploadThumbProps = { item: BlockUploadItem; onRemove: () => void };

export function UploadThumb({ item: { uri, status }, onRemove }: UploadThumbProps) {
  const { colors } = useTheme();
  return (
    <View className="size-16 overflow-hidden rounded-lg border border-border bg-surface-secondary">
      <Image source={{ uri }} contentFit="cover" style={StyleSheet.absoluteFill} />
      {status === "done" ? null : (
        <View
          className="items-center justify-center"
          style={[StyleSheet.absoluteFill, { backgroundColor: `${colors.surface}D9` }]}
        >
          {status === "uploading" ? (
            <ActivityIndicator size="small" color={colors.link} />
          ) : (
            <Icon as={TriangleAlert} size={18} color="warningText" />
          )}
        </View>
      )}
      {status === "uploading" ? null : (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="حذف عکس"
          onPress={onRemove}
          className="absolute top-0 right-0 size-10 items-end p-1 active:opacity-60"
        >
          <View className="size-5 items-center justify-center rounded-full bg-surface">
            <Icon as={X} size={12} />
          </View>
        </Pressable>
      )}
    </View>
  );
}
