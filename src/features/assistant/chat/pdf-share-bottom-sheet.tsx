import Copy from "lucide-react-native/icons/copy";
import ExternalLink from "lucide-react-native/icons/external-link";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import Share2 from "lucide-react-native/icons/share-2";
import { ActivityIndicator, View } from "react-native";
import { formatJalaliDateTime } from "@/domain/dates/format-jalali";
import { ActionRows } from "@/ui/sheet/action-rows";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";

type PdfShareBottomSheetProps = {
  isOpen: boolean;
  onOpenChange: (open: boolean) => void;
  shareUrl?: string;
  expiresAt?: string | null;
  loading: boolean;
  onRegenerate: () => void;
  onCopy: () => void;
  onShare: () => void;
  onOpenLink: () => void;
};

/** Shows the link to a message's PDF, with buttons to copy, share, open and regenerate the link. */
export function PdfShareBottomSheet({
  isOpen,
  onOpenChange,
  shareUrl,
  expiresAt,
  loading,
  onRegenerate,
  onCopy,
  onShare,
  onOpenLink,
}: PdfShareBottomSheetProps) {
  const hasNoLink = loading || !shareUrl;
  return (
    <AppSheet isOpen={isOpen} onClose={() => onOpenChange(false)} title="خروجی PDF">
      <Text className="text-center text-[13px] text-muted-foreground">
        لینک اشتراک برای این پیام ایجاد شده است.
      </Text>
      {loading ? (
        <View className="flex-row-reverse items-center justify-center gap-2">
          <ActivityIndicator size="small" />
          <Text className="text-[13px]">در حال آماده‌سازی...</Text>
        </View>
      ) : null}
      <SheetInput
        accessibilityLabel="لینک PDF"
        readOnly
        selectTextOnFocus
        value={shareUrl ?? ""}
        placeholder="لینک PDF آماده نیست"
        style={shareUrl ? { textAlign: "left", writingDirection: "ltr" } : undefined}
      />
      {expiresAt ? (
        <Text className="text-[12px] text-muted-foreground">
          {`انقضا: ${formatJalaliDateTime(expiresAt)}`}
        </Text>
      ) : null}
      {!loading && !shareUrl ? (
        <Text className="text-[12px] text-muted-foreground">
          لینک آماده نیست. برای تولید مجدد روی «بازسازی» بزنید.
        </Text>
      ) : null}
      <ActionRows
        rows={[
          { icon: RefreshCw, label: "بازسازی", disabled: loading, onPress: onRegenerate },
          { icon: Copy, label: "کپی", disabled: hasNoLink, onPress: onCopy },
          { icon: Share2, label: "اشتراک", disabled: hasNoLink, onPress: onShare },
          { icon: ExternalLink, label: "باز کردن", disabled: hasNoLink, onPress: onOpenLink },
        ]}
      />
    </AppSheet>
  );
}
