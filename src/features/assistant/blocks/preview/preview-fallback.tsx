import { Linking } from "react-native";
import { PANEL_BASE_URL } from "@/core/panel-url";
import type { SitePreviewBlockProps } from "@/domain/assistant/block-props";
import { Text } from "@/ui/text";
import { BlockButton, NATURAL_SIZE } from "../kit/block-button";
import { BlockHint } from "../kit/block-card";
import { ColorSwatches } from "../palette/color-swatches";
import { useDesignOfBlock } from "./use-design-of-block";

const PREVIEW_SECTION_LABELS: Partial<Record<string, string>> = {
  categories: "دسته‌بندی‌ها",
  products: "محصولات",
  carousel: "نوار محصولات",
  about: "درباره ما",
  trust: "نشان‌های اعتماد",
};
const labelOf = (section: string) => PREVIEW_SECTION_LABELS[section] ?? section;

type PreviewFallbackProps = {
  chatId: number;
  props: Pick<SitePreviewBlockProps, "designName" | "layoutRef">;
};

/** Describes the design of a site whose preview cannot be shown, and links to the web panel. */
export function PreviewFallback({ chatId, props: { designName, layoutRef } }: PreviewFallbackProps) {
  const design = useDesignOfBlock(chatId, layoutRef);
  return (
    <>
      <Text>{designName}</Text>
      {design ? (
        <ColorSwatches colors={[design.colors.primary, design.colors.secondary, design.colors.background]} />
      ) : null}
      {design?.sections.length ? <BlockHint>{design.sections.map(labelOf).join("، ")}</BlockHint> : null}
      {PANEL_BASE_URL ? (
        <BlockButton
          variant="secondary"
          label="نسخهٔ کامل را در پنل وب ببینید"
          style={NATURAL_SIZE}
          // The error on phones without a browser is ignored, because there is nothing else to try.
          onPress={() => void Linking.openURL(PANEL_BASE_URL).catch(() => {})}
        />
      ) : null}
    </>
  );
}
