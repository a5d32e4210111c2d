/*
 * Draws one payment type as a card whose header shows its icon, name and status and expands or
 * collapses it. The parent owns `isOpen`, so a press only calls `onToggle` and the new state comes
 * back as a prop. The header is worked out from `settings` and `methods` by the functions in
 * `type-summary`. While the card is open, all props go on to `TypeSettings`, which makes the edits
 * through `editor`.
 */
import ChevronDown from "lucide-react-native/icons/chevron-down";
import ChevronUp from "lucide-react-native/icons/chevron-up";
import { Keyboard, Pressable, View } from "react-native";
import type { PaymentMethodAvailabilitySettings, PaymentMethodType } from "@/domain/payments/payment-methods";
import type { PaymentMethod } from "@/records/payment-methods/api";
import { paymentChannelLabels, resolvePaymentMethodLabel } from "@/records/payment-methods/availability";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { SettingsCard } from "../kit/card";
import { paymentIcons, paymentStyles } from "./payment-widgets";
import { TypeSettings } from "./type-settings";
import { channelsOfType, iconOfType, statusOfType } from "./type-summary";
import type { PaymentMethodsEditor } from "./use-payment-methods-editor";

export type TypeCardProps = {
  type: PaymentMethodType;
  /** Only the payment methods of this `type`. */
  methods: PaymentMethod[];
  settings: PaymentMethodAvailabilitySettings;
  /**
   * The card itself does not use the editor or the three `onOpen` callbacks below. They are here
   * for `TypeSettings`, which receives the same props.
   */
  editor: PaymentMethodsEditor;
  isOpen: boolean;
  onToggle: () => void;
  onOpenCard: () => void;
  onOpenTerminals: () => void;
  onOpenGateway: (method: PaymentMethod, activate: boolean) => void;
};

/** One type of payment method: the channels that offer it, or all its settings while the card is expanded. */
export function TypeCard(props: TypeCardProps) {
  const { type, methods, settings, isOpen, onToggle } = props;
  // No custom label is passed, so the heading does not change while the user types a display name.
  const name = resolvePaymentMethodLabel(type);
  const status = statusOfType(settings, type, methods);
  // Shown as chips only while the card is collapsed, since the open card has a switch for each
  // channel. With no channel on, nothing is drawn below the header.
  const channels = channelsOfType(settings, type);
  return (
    <SettingsCard className="gap-3">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`تنظیمات ${name}`}
        aria-expanded={isOpen}
        onPress={() => {
          // Collapsing removes the display name field along with the rest of `TypeSettings`, so
          // the keyboard is put away before the toggle.
          Keyboard.dismiss();
          haptic.selection();
          onToggle();
        }}
        className={`${paymentStyles.row} active:opacity-70`}
      >
        <View className="size-11 items-center justify-center rounded-xl bg-accent-soft">
          <Icon as={paymentIcons[iconOfType(settings, type)].icon} color="accentSoftForeground" />
        </View>
        <View className="min-w-0 flex-1">
          <Text numberOfLines={1} className={paymentStyles.title}>
            {name}
          </Text>
          <Text
            className={`font-num text-[12px] leading-[18px] ${status.isGood ? "text-success" : "text-warning-text"}`}
          >
            {status.text}
          </Text>
        </View>
        <Icon as={isOpen ? ChevronUp : ChevronDown} size={ICON_SIZE.sm} color="mutedForeground" />
      </Pressable>
      {isOpen ? (
        <TypeSettings {...props} name={name} />
      ) : channels.length > 0 ? (
        <View className="flex-row-reverse flex-wrap gap-1.5">
          {channels.map((channel) => (
            <Text
              key={channel}
              className="rounded-full bg-surface-tertiary px-2.5 py-0.5 text-[12px] leading-[18px]"
            >
              {paymentChannelLabels[channel]}
            </Text>
          ))}
        </View>
      ) : null}
    </SettingsCard>
  );
}
