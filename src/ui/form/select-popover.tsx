import { Select, useSelect } from "heroui-native/select";
import Check from "lucide-react-native/icons/check";
import { type ComponentProps, type ReactNode, useState } from "react";
import { ScrollView, View } from "react-native";
import { ICON_SIZE, Icon, type IconComponent } from "../icon";
import { InFront } from "../in-front";
import { CoverAfterClose, SecondTapCover } from "../second-tap-cover";
import { Text } from "../text";
import { useTheme } from "../theme/use-theme";
import { closeKeyboard } from "./hand-scanner";

const PADDING = 6;
/** Cuts the last visible row in half, which shows that the list scrolls. */
const MAX_HEIGHT = 300;

type SelectPopoverProps = { width: number; placement?: "top" | "bottom"; children: ReactNode };

type PopoverSelectProps<Value extends string> = ComponentProps<typeof Select.Trigger> &
  Pick<ComponentProps<typeof Select>, "isDisabled" | "onOpenChange"> &
  Omit<SelectPopoverProps, "children"> & {
    options: readonly { value: Value; label: string; icon?: IconComponent }[];
    value: string | undefined;
    onChange: (value: Value) => void;
  };

/** A select whose options open in a popover next to its button. `children` is the content of the button. */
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
        if (!picked) return;
        onChange(picked.value);
        // The focused field may now show another number, to which the next digits would be added.
        closeKeyboard();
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

/** The popover with the options of a select. A long list scrolls. */
export function SelectPopover(props: SelectPopoverProps) {
  return (
    <SelectPortal>
      <Select.Overlay tabIndex={-1} />
      <PopoverContent {...props} />
    </SelectPortal>
  );
}

/**
 * The portal in which the options of a select open. It keeps the keyboard focus inside, and ignores the second tap of a
 * double tap that has just opened or closed it.
 */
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
  // HeroUI hides the list until `onLayout` reports its position at the trigger, but a browser reports a new position
  // only along with a new size. So the list is one point taller until it has been measured.
  const [isMeasured, setIsMeasured] = useState(false);
  return (
    <Select.Content
      presentation="popover"
      placement={placement}
      width={width}
      onLayout={() => setIsMeasured(true)}
      className="border border-border"
      // Set in `style`, since in a browser HeroUI's own classes override those in `className`.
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

// A plain object, because in a browser HeroUI's own classes override styles from `StyleSheet.create`.
const OPTION = {
  minHeight: 44,
  flexDirection: "row-reverse",
  alignItems: "center",
  justifyContent: "flex-start",
  gap: 8,
  paddingHorizontal: 10,
  paddingVertical: 6,
} as const;
