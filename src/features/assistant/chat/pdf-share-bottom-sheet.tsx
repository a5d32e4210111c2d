import Copy from "lucide-react-native/icons/copy";
import ExternalLink from "lucide-react-native/icons/external-link";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import Share2 from "lucide-react-native/icons/share-2";
import { ActivityIndicator, Pressable, View } from "react-native";
import { formatJalaliDateTime } from "@/domain/dates/format-jalali";
import { Icon, type IconComponent } from "@/ui/icon";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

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

/** The link to a message as a PDF. */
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
        style={{ textAlign: "left", writingDirection: "ltr" }}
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
      <View>
        <ShareRow icon={RefreshCw} label="بازسازی" disabled={loading} onPress={onRegenerate} />
        <ShareRow icon={Copy} label="کپی" disabled={hasNoLink} onPress={onCopy} />
        <ShareRow icon={Share2} label="اشتراک" disabled={hasNoLink} onPress={onShare} />
        <ShareRow icon={ExternalLink} label="باز کردن" disabled={hasNoLink} onPress={onOpenLink} />
      </View>
    </AppSheet>
  );
}

type ShareRowProps = { icon: IconComponent; label: string; disabled: boolean; onPress: () => void };

function ShareRow({ icon, label, disabled, onPress }: ShareRowProps) {
  const { isDark } = useTheme();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      className="min-h-[52px] flex-row-reverse items-center gap-3 px-2 active:opacity-60"
      style={disabled && { opacity: 0.4 }}
    >
      <Icon as={icon} color={isDark ? "link" : "accent"} />
      <Text className="text-[14px]">{label}</Text>
    </Pressable>
  );
}
