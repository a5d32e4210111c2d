/*
 * Tells the user that accounting can only be viewed here, and links to the web panel where changes
 * are made. The link appears only if a host name can be read from the panel URL, and the note
 * stands without it otherwise.
 */
import ExternalLink from "lucide-react-native/icons/external-link";
import Info from "lucide-react-native/icons/info";
import { Linking, Pressable, View } from "react-native";
import { PANEL_BASE_URL } from "@/core/panel-url";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { Remark } from "../../kit/notice";

/** The web panel's host name; undefined if the build has no panel URL. `new URL("")` would throw. */
const PANEL_HOST = /^https?:\/\/([^/:?#]+)/i.exec(PANEL_BASE_URL)?.[1];

export function WebPanelNote() {
  return (
    <View className="mx-4 gap-2 rounded-2xl bg-surface-secondary p-3">
      <Remark
        icon={Info}
        text="اینجا فقط برای دیدن است. ثبت سند دستی، ویرایش سرفصل‌ها و بستن سال مالی در پنل وب انجام می‌شود."
      />
      {PANEL_HOST ? <PanelLink host={PANEL_HOST} /> : null}
    </View>
  );
}

/**
 * `host` is just the text to show, without port or path. The tap opens the full `PANEL_BASE_URL`.
 */
function PanelLink({ host }: { host: string }) {
  return (
    <Pressable
      accessibilityRole="link"
      accessibilityLabel={`باز کردن پنل وب ${host}`}
      hitSlop={8}
      onPress={() => {
        // `openURL` rejects if the device can't open the URL. The catch keeps that from becoming
        // an unhandled rejection, and the tap then does nothing.
        Linking.openURL(PANEL_BASE_URL).catch(() => {});
      }}
      className="flex-row-reverse items-center gap-1.5 self-start active:opacity-60"
    >
      <Icon as={ExternalLink} size={ICON_SIZE.sm} color="link" />
      <Text className="font-medium text-[13px] text-link">{host}</Text>
    </Pressable>
  );
}
