import { Pressable } from "react-native";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";
import { SideScroll } from "../../side-scroll";

type StudioTagChipsProps = { tags: readonly string[]; value: string; onChange: (tag: string) => void };

export function StudioTagChips({ tags, value, onChange }: StudioTagChipsProps) {
  return (
    <SideScroll gap={8} inset={20}>
      {tags.map((tag) => {
        const isOn = tag === value;
        return (
          <Pressable
            key={tag}
            accessibilityRole="button"
            accessibilityLabel={tag}
            aria-selected={isOn}
            onPress={() => onChange(tag)}
            className={cn(
              "h-9 justify-center rounded-full border px-3.5",
              isOn ? "border-accent bg-accent-soft" : "border-border bg-surface-secondary",
            )}
          >
            <Text className={cn("text-[13px]", isOn && "font-medium text-accent-soft-foreground")}>
              {tag}
            </Text>
          </Pressable>
        );
      })}
    </SideScroll>
  );
}
