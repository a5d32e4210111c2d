import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";

type SheetNoteProps = { tone?: "muted" | "warning"; children: string };

/** What a form lacks first, for above the button that is grey for it. */
export function MissingNote({ of: lacks }: { of: Record<string, boolean> }) {
  const first = Object.keys(lacks).find((text) => lacks[text]);
  return first ? <SheetNote tone="warning">{first}</SheetNote> : null;
}

/** What a money sheet explains, or warns of. */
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
