/*
 * Collects the tags of a set of samples and draws them as a strip of buttons that scrolls
 * sideways. The strip keeps no state: its parent passes the chosen tag in and learns of a press
 * through `onChoose`.
 */
import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { SideScroll } from "@/ui/side-scroll";
import { Text } from "@/ui/text";

/**
 * Both the text on the button and the value that means no filter. A sample tag with the same word
 * merges into it.
 */
export const ALL_TAGS = "همه";

/** Returns `ALL_TAGS`, then each tag once, in the order in which the samples first mention it. */
export const sampleTags = (samples: readonly { tags?: string[] }[]): string[] => [
  ...new Set([ALL_TAGS, ...samples.flatMap(({ tags }) => tags ?? [])]),
];

type SampleTagStripProps = { tags: readonly string[]; chosen: string; onChoose: (tag: string) => void };

/**
 * The tags serve as React keys, so they must be unique, as those from `sampleTags` are.
 */
export function SampleTagStrip({ tags, chosen, onChoose }: SampleTagStripProps) {
  return (
    <View className="py-3">
      <SideScroll gap={8}>
        {tags.map((tag) => (
          <Pressable
            key={tag}
            accessibilityRole="button"
            accessibilityLabel={tag}
            aria-selected={tag === chosen}
            onPress={() => onChoose(tag)}
            className={cn(
              "h-10 justify-center rounded-full border px-4",
              tag === chosen ? "border-accent bg-accent" : "border-border bg-surface",
            )}
          >
            <Text className={cn("text-[13px]", tag === chosen && "font-medium text-accent-foreground")}>
              {tag}
            </Text>
          </Pressable>
        ))}
      </SideScroll>
    </View>
  );
}
