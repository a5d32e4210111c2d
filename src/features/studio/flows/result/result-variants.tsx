/*
 * Renders a wrapping row of thumbnail buttons, one per finished picture, and passes the key of the
 * tapped one to the parent, which holds the selection.
 */
import { Image } from "expo-image";
import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";

/**
 * `runVariants` numbers the labels before it drops pictures that are not completed, so numbers can
 * be skipped: if the second of three is dropped, 1 and 3 remain.
 */
export type ResultVariant = { key: string; label: string; url: string };

type ResultVariantsProps = {
  variants: readonly ResultVariant[];
  /**
   * If null, missing or not among the variants, no thumbnail is highlighted.
   */
  selected?: string | null;
  /**
   * Without it, the thumbnails are still drawn but a tap has no effect.
   */
  onSelect?: (key: string) => void;
};

/** Thumbnails of all finished pictures of a run, to choose the one to show. */
export function ResultVariants({ variants, selected, onSelect }: ResultVariantsProps) {
  return (
    <View className="flex-row-reverse flex-wrap justify-center gap-2.5">
      {variants.map(({ key, label, url }) => (
        <Pressable
          key={key}
          accessibilityRole="button"
          accessibilityLabel={label}
          aria-selected={key === selected}
          onPress={() => onSelect?.(key)}
          className={cn(
            "flex-row-reverse items-center gap-2 rounded-2xl border py-1.5 pr-1.5 pl-3",
            key === selected ? "border-accent bg-accent-soft" : "border-border bg-surface",
          )}
        >
          <View className="h-9 w-9 overflow-hidden rounded-[10px] bg-surface-secondary">
            <Image
              source={{ uri: url }}
              style={FILLS}
              contentFit="cover"
              cachePolicy="memory-disk"
              accessibilityIgnoresInvertColors
            />
          </View>
          <Text className={cn("font-medium text-[13px]", key === selected && "text-accent-soft-foreground")}>
            {label}
          </Text>
        </Pressable>
      ))}
    </View>
  );
}

/**
 * Stretches the thumbnail over its fixed box, where `cover` crops what does not fit.
 */
const FILLS = { width: "100%", height: "100%" } as const;
