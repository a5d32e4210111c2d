/*
 * Draws an opaque cover with a warning and either a download button or, without a handler, a
 * sentence that points to the download page. It has no control for closing it, so it stays for as
 * long as its parent renders it.
 */
import Download from "lucide-react-native/icons/download";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { AppButton } from "@/ui/app-button";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

/** Covers the whole app, because the server no longer supports this build and nothing in it can be relied on. */
export function UnsupportedBuild({ onDownload }: { onDownload?: () => void }) {
  const insets = useSafeAreaInsets();
  // The cover also fills the area under the system bars, so the insets are added to its padding.
  // On iOS, `accessibilityViewIsModal` keeps VoiceOver from reading the sibling views behind it.
  return (
    <View
      accessibilityViewIsModal
      className="absolute inset-0 z-50 items-center justify-center gap-3 bg-background px-8"
      style={{ paddingTop: insets.top + 24, paddingBottom: insets.bottom + 24 }}
    >
      <Icon as={TriangleAlert} size={ICON_SIZE.xxl} color="warningText" />
      <Text accessibilityRole="header" className="mt-2 font-bold text-[17px] text-center">
        این نسخه دیگر پشتیبانی نمی‌شود
      </Text>
      <Text className="text-center text-muted-foreground">
        برای ادامه استفاده از پارمل، لازم است نسخه جدید برنامه را نصب کنید.
      </Text>
      {onDownload ? (
        <AppButton
          size="lg"
          className="mt-4 w-full max-w-[360px]"
          icon={Download}
          label="دانلود نسخه جدید"
          onPress={onDownload}
        />
      ) : (
        <Text className="mt-4 font-medium text-center">نسخهٔ تازه را از صفحهٔ دانلود پارمل نصب کنید.</Text>
      )}
    </View>
  );
}
