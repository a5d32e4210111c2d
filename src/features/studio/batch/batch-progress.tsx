/*
 * Tells how far a batch has come, as a sentence and as a bar. Both count failed items as dealt
 * with, so a batch with failures can still reach its end.
 */
import { View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { Text } from "@/ui/text";
import type { StudioBatch } from "./api";

/**
 * With 3 done and 1 failed of 8, an unfinished batch reads as 4 of 8; a finished one names the two
 * counts apart.
 */
export function batchSummary({ finished, done, failed, total }: StudioBatch): string {
  if (!finished) {
    return `${faNumber(done + failed)} از ${faNumber(total)} تمام شده؛ می‌توانید از استودیو بیرون بروید، آخرش خبرتان می‌کنیم.`;
  }
  return failed > 0
    ? `${faNumber(done)} تصویر آماده شد و ${faNumber(failed)} مورد ساخته نشد.`
    : `هر ${faNumber(done)} تصویر آماده است.`;
}

export function BatchProgress({ batch }: { batch: StudioBatch }) {
  const { done, failed, total, attachToProducts } = batch;
  // `Math.max` avoids 0 / 0 for an empty batch, whose width would become "NaN%".
  const percent = Math.round(((done + failed) / Math.max(1, total)) * 100);
  return (
    <View className="gap-2 pb-2">
      <Text aria-live="polite" className="font-num text-[14px]">
        {batchSummary(batch)}
      </Text>
      {attachToProducts && done > 0 ? (
        <Text className="text-[12px] text-muted-foreground">
          تصویرهای آماده به عکس‌های همان محصول اضافه شدند.
        </Text>
      ) : null}
      <View className="h-1.5 flex-row-reverse overflow-hidden rounded-full bg-surface-tertiary">
        <View className="rounded-full bg-accent" style={{ width: `${percent}%` }} />
      </View>
    </View>
  );
}
