/*
 * Draws the open part of a payment type's card in three blocks: channel switches, controls that
 * belong to the type, and its display name and icon. No block keeps state of its own. A change
 * goes to `editor.change`, and the new value returns through `settings` or, for a label being
 * typed, through the editor's draft. While the editor is saving, the inputs and buttons here are
 * disabled.
 */
import { View } from "react-native";
import {
  isPaymentChannelBlocked,
  mobilePaymentChannelOrder,
  paymentChannelLabels,
  resolvePaymentMethodLabel,
} from "@/records/payment-methods/availability";
import { AppSwitch } from "@/ui/form/app-switch";
import { FormField } from "@/ui/form/form-field";
import { haptic } from "@/ui/haptic";
import { Text } from "@/ui/text";
import { Divider } from "../kit/card";
import { Notice } from "../kit/notice";
import { GatewayRow } from "./gateway-row";
import { IconChoice } from "./icon-choice";
import { PaymentSettingsButton, paymentStyles } from "./payment-widgets";
import type { TypeCardProps } from "./type-card";

type TypeSettingsProps = TypeCardProps & { name: string };

/** The expanded part of a `TypeCard`: its channels, its own settings, and the name and icon that customers see. */
export function TypeSettings(props: TypeSettingsProps) {
  const { type, methods } = props;
  // The warning below needs the check for an empty list, because `some` is false on an empty list
  // too. Without it, a shop with no cash method would be told that cash was deactivated.
  return (
    <View className="gap-4">
      <Divider />
      {/* Cash can only be reactivated in the web panel, because the switches below only choose the channels. */}
      {type === "CASH" && methods.length > 0 && !methods.some(({ active }) => active) ? (
        <Notice tone="warning" text="نقد در پنل مدیریت غیرفعال شده است؛ همان‌جا فعالش کنید." />
      ) : null}
      <Channels {...props} />
      <OwnSettings {...props} />
      <Appearance {...props} />
    </View>
  );
}

/**
 * Lists the channels in the mobile order. A channel that is blocked for this type gets a text in
 * place of a switch, so it cannot be turned on here.
 */
function Channels({ type, name, settings, editor }: TypeSettingsProps) {
  return (
    <View>
      <Text className={paymentStyles.label}>کانال‌های فروش</Text>
      {mobilePaymentChannelOrder.map((channel) => (
        <View key={channel} className="min-h-11 flex-row-reverse items-center justify-between gap-3">
          <Text className="min-w-0 flex-1">{paymentChannelLabels[channel]}</Text>
          {isPaymentChannelBlocked(channel, type) ? (
            <Text className="text-[12px] text-muted-foreground">در دسترس نیست</Text>
          ) : (
            <AppSwitch
              accessibilityLabel={`${name} در ${paymentChannelLabels[channel]}`}
              isSelected={settings[channel][type]}
              isDisabled={editor.isSaving}
              onSelectedChange={(isOn) => {
                haptic.selection();
                // The switch shows `settings`, so it moves to its new position only once the
                // editor has taken in this change.
                editor.change({ channel, type, isOn });
              }}
            />
          )}
        </View>
      ))}
    </View>
  );
}

/**
 * Bank transfer gets its button only if a method exists; with none, it falls through to `null`
 * below, as cash does. The terminal button needs no method, and a gateway type without methods
 * shows just the heading.
 */
function OwnSettings(props: TypeSettingsProps) {
  const { type, methods, editor, onOpenCard, onOpenTerminals, onOpenGateway } = props;
  const disabled = editor.isSaving;
  if (type === "BANK_TRANSFER" && methods.length > 0)
    return (
      <PaymentSettingsButton label="اطلاعات حساب و رسید پرداخت" disabled={disabled} onPress={onOpenCard} />
    );
  if (type === "POS_TERMINAL")
    return (
      <PaymentSettingsButton label="مدیریت کارتخوان‌های بانکی" disabled={disabled} onPress={onOpenTerminals} />
    );
  if (type !== "GATEWAY") return null;
  return (
    <View className={paymentStyles.group}>
      <Text className={paymentStyles.label}>درگاه‌های پرداخت</Text>
      {methods.map((method) => (
        <GatewayRow key={method.id} method={method} editor={editor} onOpen={onOpenGateway} />
      ))}
    </View>
  );
}

/**
 * The name field and the icon choice both report through the same `change` function, each sending
 * only its own field with the type.
 */
function Appearance({ type, name, settings, editor }: TypeSettingsProps) {
  const { edits, isSaving, change } = editor;
  // With no edits this is undefined, and the field shows the label from `settings`. The same
  // happens when the typed label equals its baseline again, so an untouched field follows the
  // settings.
  const typed = edits?.draft.labels[type];
  // Show the label as typed. In `settings` it is trimmed, so a space typed before the next word would disappear.
  const isTyped = typed !== undefined && typed !== edits?.baseline.labels[type];
  // An empty field shows the type's standard name as its placeholder. The icon choice gets the
  // label resolved from the current settings, so it follows a custom name.
  return (
    <>
      <FormField
        label="نام نمایشی"
        accessibilityLabel={`نام نمایشی ${name}`}
        placeholder={name}
        value={isTyped ? typed : settings.labels[type]}
        editable={!isSaving}
        onChangeText={(label) => change({ type, label })}
      />
      <IconChoice
        type={type}
        settings={settings}
        disabled={isSaving}
        label={resolvePaymentMethodLabel(type, settings.labels[type])}
        onChange={(icon) => change({ type, icon })}
      />
    </>
  );
}
