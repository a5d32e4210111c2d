import { Image } from "expo-image";
import { useState } from "react";
import { StyleSheet } from "react-native";
import { Bar } from "@/ui/list/skeleton";

/** Fills its box with a sample's picture. Another `key` has it fetched and faded in anew. */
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
