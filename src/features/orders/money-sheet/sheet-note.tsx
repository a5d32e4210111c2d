import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";

type SheetNoteProps = { tone?: "muted" | "warning"; children: string };

/** An explanation or a warning in a money sheet. */
export function SheetNote({ tone = "muted", children }: SheetNoteProps) {
  return (
    <Text
      accessibilityLiveRegion={tone === "warning" ? "polite" : "none"}
      className={cn(
        "font-num text-[12px]",
        tone === "warning" ? "text-warning-text" : "text-muted-foreground",
      )}
    >
      {children}
    </Text>
  );
}
