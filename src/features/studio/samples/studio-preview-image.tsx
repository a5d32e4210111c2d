import { Image } from "expo-image";
import { useState } from "react";
import { StyleSheet } from "react-native";
import { Bar } from "@/ui/list/skeleton";

/** The preview picture of a sample or preset. Fills its parent. Change the `key` to load the picture again. */
export function StudioPreviewImage({ uri, recyclingKey }: { uri: string; recyclingKey: string }) {
  const [isLoaded, setIsLoaded] = useState(false);
  return (
    <>
      <Image
        source={{ uri }}
        style={StyleSheet.absoluteFill}
        contentFit="cover"
        cachePolicy="memory-disk"
        transition={180}
        recyclingKey={recyclingKey}
        accessibilityIgnoresInvertColors
        onLoad={() => setIsLoaded(true)}
      />
      {isLoaded ? null : <Bar className="absolute inset-0 rounded-none" />}
    </>
  );
}
