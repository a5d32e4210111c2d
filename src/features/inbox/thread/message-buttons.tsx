import { View } from "react-native";
import type { MessageButton } from "@/domain/inbox/records";
import { inOrder } from "@/ui/in-order";
import { Text } from "@/ui/text";
import { LINK_BOX, OpenLink } from "./open-link";

type MessageButtonsProps = { buttons: readonly MessageButton[]; width: number };

/**
 * The buttons that the customer sees in a message. Staff can tap only those that open a link; the others, such as quick
 * replies, are shown as labels.
 */
export const MessageButtonsView = ({ buttons, width }: MessageButtonsProps) => (
  <View className="gap-2 rounded-2xl bg-surface p-2" style={{ width }}>
    {inOrder(buttons, ({ type, label, url }) =>
      type === "url" ? (
        <OpenLink url={url} label={label} />
      ) : (
        <View accessible accessibilityLabel={label} className={`${LINK_BOX} border-dashed border-border`}>
          <Text numberOfLines={1} className="shrink font-medium text-[13px] text-muted-foreground">
            {label}
          </Text>
        </View>
      ),
    )}
  </View>
);
