import Package from "lucide-react-native/icons/package";
import { useState } from "react";
import { View } from "react-native";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/icon";
import { CachedProductImage } from "./cached-product-image";

/** The square picture of a product or variant, or an icon if there is none or it cannot be loaded. */
export function ProductThumbnail({ uri, className }: { uri: string | null; className?: string }) {
  const [failedUri, setFailedUri] = useState<string | null>(null);
  return (
    <View
      className={cn(
        "size-11 items-center justify-center overflow-hidden rounded-xl bg-surface-tertiary",
        className,
      )}
    >
      {uri && uri !== failedUri ? (
        <CachedProductImage uri={uri} transition={120} onError={() => setFailedUri(uri)} />
      ) : (
        <Icon as={Package} color="mutedForeground" />
      )}
    </View>
  );
}
