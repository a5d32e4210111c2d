import { Select, useSelect } from "heroui-native/select";
import Check from "lucide-react-native/icons/check";
import { type ComponentProps, type ReactNode, useState } from "react";
import { ScrollView, View } from "react-native";
import { ICON_SIZE, Icon, type IconComponent } from "../icon";
import { InFront } from "../in-front";
import { CoverAfterClose, SecondTapCover } from "../second-tap-cover";
import { Text } from "../text";
import { useTheme } from "../theme/use-theme";

const PADDING = 6;
/** Cuts a row in half, so that one sees that the list goes on. */
const MAX_HEIGHT = 300;

type SelectPopoverProps = { width: number; placement?: "top" | "bottom"; children: ReactNode };

type PopoverSelectProps<Value extends string> = ComponentProps<typeof Select.Trigger> &
  Pick<ComponentProps<typeof Select>, "isDisabled" | "onOpenChange"> &
  Omit<SelectPopoverProps, "children"> & {
    options: readonly { value: Value; label: string; icon?: IconComponent }[];
    value: string | undefined;
    onChange: (value: Value) => void;
  };

/** One of a few choices, in a list at what is pressed: the children. */
export function PopoverSelect<Value extends string>({
  options,
  value,
  onChange,
  isDisabled,
  onOpenChange,
  width,
  placement,
  ...trigger
}: PopoverSelectProps<Value>) {
  const chosen = options.find((option) => option.value === value);
  return (
    <Select
      value={chosen}
      isDisabled={isDisabled}
      onOpenChange={onOpenChange}
      onValueChange={(option) => {
        const picked = options.find((one) => !Array.isArray(option) && one.value === option?.value);
        if (picked) onChange(picked.value);
      }}
    >
      <Select.Trigger variant="unstyled" accessibilityRole="button" {...trigger} />
      <SelectPopover width={width} placement={placement}>
        {options.map((option) => (
          <Select.Item key={option.value} value={option.value} label={option.label} style={OPTION}>
            {option.icon ? <Icon as={option.icon} size={ICON_SIZE.sm} color="mutedForeground" /> : null}
            <Text numberOfLines={1} className="flex-1">
              {option.label}
            </Text>
            {option === chosen ? <Icon as={Check} size={ICON_SIZE.sm} color="accentSoftForeground" /> : null}
          </Select.Item>
        ))}
      </SelectPopover>
    </Select>
  );
}

/** The list at a select's trigger; longer lists scroll. */
export function SelectPopover(props: SelectPopoverProps) {
  return (
    <SelectPortal>
      <Select.Overlay tabIndex={-1} />
      <PopoverContent {...props} />
    </SelectPortal>
  );
}

/** Where the list of a select opens: neither the keyboard nor the second of a double tap reaches past it. */
export function SelectPortal({ children }: { children: ReactNode }) {
  const { isOpen } = useSelect();
  return (
    <>
      <Select.Portal unstable_accessibilityContainerViewIsModal>
        <ListInFront />
        {children}
        <SecondTapCover />
      </Select.Portal>
      <CoverAfterClose isOpen={isOpen} />
    </>
  );
}

function ListInFront() {
  const { isOpen, onOpenChange } = useSelect();
  return <InFront isOpen={isOpen} onBack={() => onOpenChange(false)} />;
}

function PopoverContent({ width, placement = "bottom", children }: SelectPopoverProps) {
  const { colors } = useTheme();
  // The list stays hidden until it reports its place under the trigger, and a browser reports a new
  // place only along with a new size.
  const [isMeasured, setIsMeasured] = useState(false);
  return (
    <Select.Content
      presentation="popover"
      placement={placement}
      width={width}
      onLayout={() => setIsMeasured(true)}
      className="border border-border"
      // A value: the widget's own class wins over one here in a browser.
      style={{ padding: PADDING, borderRadius: 16, backgroundColor: colors.surface2 }}
    >
      <ScrollView
        style={{ maxHeight: MAX_HEIGHT - 2 * PADDING }}
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
      >
        {children}
      </ScrollView>
      {isMeasured ? null : <View style={{ height: 1 }} />}
    </Select.Content>
  );
}

// A plain object: the widget's own classes win over a style sheet's in a browser.
const OPTION = {
  minHeight: 44,
  flexDirection: "row-reverse",
  alignItems: "center",
  justifyContent: "flex-start",
  gap: 8,
  paddingHorizontal: 10,
  paddingVertical: 6,
} as const;
