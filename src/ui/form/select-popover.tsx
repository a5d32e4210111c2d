import { Select } from "heroui-native/select";
import { type ReactNode, useState } from "react";
import { ScrollView, View } from "react-native";

const PADDING = 6;
const MAX_HEIGHT = 320;

type SelectPopoverProps = { width: number; placement?: "top" | "bottom"; children: ReactNode };

/** The list at a select's trigger; longer lists scroll. */
export function SelectPopover(props: SelectPopoverProps) {
  return (
    <Select.Portal>
      <Select.Overlay />
      <PopoverContent {...props} />
    </Select.Portal>
  );
}

function PopoverContent({ width, placement = "bottom", children }: SelectPopoverProps) {
  // The list stays hidden until it reports its place under the trigger, and a browser reports a new
  // place only along with a new size.
  const [isMeasured, setIsMeasured] = useState(false);
  return (
    <Select.Content
      presentation="popover"
      placement={placement}
      width={width}
      onLayout={() => setIsMeasured(true)}
      className="border border-border bg-surface-secondary"
      style={{ padding: PADDING, borderRadius: 16 }}
    >
      <ScrollView style={{ maxHeight: MAX_HEIGHT - 2 * PADDING }} showsVerticalScrollIndicator={false}>
        {children}
      </ScrollView>
      {isMeasured ? null : <View style={{ height: 1 }} />}
    </Select.Content>
  );
}
