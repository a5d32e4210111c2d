/*
 * Shows the rendered image of an invoice as a button that opens it enlarged. The hook
 * useDocumentImage supplies the source and the status, and the Image reports back through loaded
 * or failed, which is what ends the loading state. The frame starts with an assumed shape and
 * takes the picture's real one on load. An error replaces the whole button with a notice and a
 * retry.
 */
import { Image } from "expo-image";
import FileText from "lucide-react-native/icons/file-text";
import Maximize2 from "lucide-react-native/icons/maximize-2";
import { useState } from "react";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import type { InvoicePageSizeId } from "@/domain/invoices/page-sizes";
import { AppButton } from "@/ui/app-button";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import type { InvoiceImageSource } from "../sending/invoice-image-source";
import { useDocumentImage } from "./use-document-image";

/** Width divided by height, until the image has loaded and its own size is known. */
const SHAPES: Record<InvoicePageSizeId, number> = {
  A4: 1 / Math.SQRT2,
  A5: 1 / Math.SQRT2,
  THERMAL_80: 0.5,
  THERMAL_58: 5 / 12,
};

type InvoiceDocumentPreviewProps = {
  invoiceId: number;
  /** When the invoice was last changed. A new value loads the image again. */
  updatedAt: string;
  /**
   * Decides the frame's first shape; without it the frame is that of A4.
   */
  pageSize?: InvoicePageSizeId | null;
  /**
   * Called with a source whose image has already loaded here.
   */
  onPressExpand: (source: InvoiceImageSource) => void;
};

export function InvoiceDocumentPreview(props: InvoiceDocumentPreviewProps) {
  const { invoiceId, updatedAt, pageSize, onPressExpand } = props;
  const { source, status, loaded, failed, retry } = useDocumentImage(invoiceId, updatedAt);
  // The second fallback covers a page size that has no entry in the table at run time. This is
  // just the starting value: onLoad replaces it.
  const [shape, setShape] = useState(SHAPES[pageSize ?? "A4"] ?? SHAPES.A4);
  const { colors, isDark } = useTheme();

  if (status === "error") return <NoPicture onRetry={retry} />;
  // The source arrives before the status is ready. The Image must therefore mount while the status
  // is still loading, hidden under the spinner, or nothing would ever call loaded.
  const isReady = status === "ready" && source !== null;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="بزرگ‌نمایی تصویر فاکتور"
      disabled={!isReady}
      onPress={() => {
        // Besides guarding the press, this check narrows source to non-null for the call below.
        if (!isReady) return;
        haptic.impact();
        onPressExpand(source);
      }}
      className="rounded-2xl border border-border bg-surface p-2"
    >
      <View className="w-full overflow-hidden rounded-xl" style={{ aspectRatio: shape }}>
        {source ? (
          <Image
            source={source}
            contentFit="contain"
            cachePolicy="memory-disk"
            transition={140}
            accessibilityLabel="تصویر فاکتور"
            style={StyleSheet.absoluteFill}
            onLoad={({ source: { width, height } }) => {
              // A width or height of 0 would give an unusable ratio, so the assumed shape then
              // stays. An image of 800 by 1600 sets 0.5.
              if (width && height) setShape(width / height);
              loaded();
            }}
            onError={failed}
          />
        ) : null}
        {status === "loading" ? (
          <View className="absolute inset-0 items-center justify-center gap-3 bg-surface-secondary">
            <ActivityIndicator size="small" color={isDark ? colors.link : colors.accent} />
            <Text className="text-[12px] text-muted-foreground">در حال آماده‌سازی سند…</Text>
          </View>
        ) : (
          <View className="absolute top-2 left-2 size-8 items-center justify-center rounded-full border border-border bg-surface">
            <Icon as={Maximize2} size={ICON_SIZE.sm} />
          </View>
        )}
      </View>
    </Pressable>
  );
}

/**
 * Takes the preview's place after a failed load or a timeout. Retrying sets the status back to
 * loading, which brings the preview back.
 */
function NoPicture({ onRetry }: { onRetry: () => void }) {
  return (
    <View className="items-center gap-2 rounded-2xl border border-border bg-surface px-6 py-8">
      <Icon as={FileText} size={ICON_SIZE.xxl} color="mutedForeground" />
      <Text className="mt-1 text-center font-bold text-[15px]">تصویر فاکتور آماده نشد</Text>
      <Text className="text-center text-[13px] text-muted-foreground">
        جزئیات فاکتور در ادامه همین صفحه کامل است و ارسال آن برای مشتری همچنان کار می‌کند.
      </Text>
      <AppButton
        variant="outline"
        className="mt-2 px-6"
        label="تلاش دوباره"
        accessibilityLabel="تلاش دوباره برای نمایش تصویر فاکتور"
        onPress={onRetry}
      />
    </View>
  );
}
