import ExternalLink from "lucide-react-native/icons/external-link";
import { Linking, Pressable, View } from "react-native";
import { PANEL_BASE_URL } from "@/core/panel-url";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { Notice } from "../../kit/notice";

/** Not every phone's URL class knows the host of an address. */
const PANEL_HOST = /^https?:\/\/([^/:?#]+)/i.exec(PANEL_BASE_URL)?.[1];

export function WebPanelNote() {
  return (
    <View className="mx-4 gap-2">
      <Notice text="اینجا فقط برای دیدن است. ثبت سند دستی، ویرایش سرفصل‌ها و بستن سال مالی در پنل وب انجام می‌شود." />
      {PANEL_HOST ? (
        <Pressable
          accessibilityRole="link"
          accessibilityLabel={`باز کردن پنل وب ${PANEL_HOST}`}
          hitSlop={8}
          onPress={() => {
            Linking.openURL(PANEL_BASE_URL).catch(() => {});
          }}
          className="flex-row-reverse items-center gap-1.5 self-start active:opacity-60"
        >
          <Icon as={ExternalLink} size={ICON_SIZE.sm} color="link" />
          <Text className="font-medium text-[13px] text-link">{PANEL_HOST}</Text>
        </Pressable>
      ) : null}
    </View>
  );
}
