import ExternalLink from "lucide-react-native/icons/external-link";
import { Pressable } from "react-native";
import { openWebLink } from "@/ui/external-link";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

/** A link to a web page outside the app. Anyone may have written the URL, so only `http` and `https` are opened. */
export const OpenLink = ({ url, label }: { url?: string | null; label: string }) => (
  <Pressable
    accessibilityRole="link"
    accessibilityLabel={label}
    onPress={() => void openWebLink(url ?? "")}
    className={`${LINK_BOX} border-border active:opacity-70`}
  >
    <Icon as={ExternalLink} size={ICON_SIZE.sm} color="link" />
    <Text numberOfLines={1} className="shrink font-medium text-[13px] text-link">
      {label}
    </Text>
  </Pressable>
);

export const LINK_BOX =
  "min-h-10 flex-row-reverse items-center justify-center gap-2 rounded-xl border px-3 py-1.5";
