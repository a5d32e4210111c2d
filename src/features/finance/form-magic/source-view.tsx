/*
 * Shows the source of a filled form so that the user can compare it with the result. The `kind` of
 * the source decides between selectable text and a sideways scrolling row of page images.
 */
import { Image } from "react-native";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { SideScroll } from "@/ui/side-scroll";
import { Text } from "@/ui/text";
import type { FormMagicSource } from "./source";

type SourceViewProps = { source: FormMagicSource; transcript: string | null | undefined };

/** What the form was filled from: the transcript of the voice note, or the photos. */
export function SourceView({ source, transcript }: SourceViewProps) {
  if (source.kind === "VOICE") {
    // A transcript that is null, undefined or only spaces becomes an empty or missing value after
    // `trim`, so `||` picks the fallback sentence.
    return (
      <Text selectable className="rounded-xl bg-surface-secondary p-3 text-[13px]">
        {transcript?.trim() || "متنی از صدا برنگشت."}
      </Text>
    );
  }
  return (
    <SideScroll gap={8} inset={0}>
      {source.images.map((page, position) => (
        <Image
          key={page.key}
          source={{ uri: page.uri }}
          accessibilityLabel={`صفحهٔ ${toPersianNumber(position + 1)} سند`}
          resizeMode="contain"
          className="h-40 w-28 rounded-xl bg-surface-secondary"
        />
      ))}
    </SideScroll>
  );
}
