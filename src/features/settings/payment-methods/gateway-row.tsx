import { View } from "react-native";
import type { PaymentMethod } from "@/records/payment-methods/api";
import { AppSwitch } from "@/ui/form/app-switch";
import { Text } from "@/ui/text";
import { PaymentSettingsButton, paymentStyles } from "./payment-widgets";
import type { PaymentMethodsEditor } from "./use-payment-methods-editor";

type GatewayRowProps = {
  method: PaymentMethod;
  editor: PaymentMethodsEditor;
  onOpen: (method: PaymentMethod, activate: boolean) => void;
};

/** An online gateway, with a switch and a button that opens its settings. */
export function GatewayRow({ method, editor, onOpen }: GatewayRowProps) {
  const { name, active, needsConfiguration } = method;
  const disabled = editor.isSwitching || editor.isSaving;
  return (
    <View className="gap-3 rounded-xl border border-border p-3">
      <View className={paymentStyles.row}>
        <View className="min-w-0 flex-1">
          <Text numberOfLines={1} className="font-medium">
            {name}
          </Text>
          <Text
            className={`text-[12px] ${needsConfiguration ? "text-warning-text" : "text-muted-foreground"}`}
          >
            {needsConfiguration ? "نیاز به تکمیل اطلاعات" : active ? "فعال" : "غیرفعال"}
          </Text>
        </View>
        <AppSwitch
          accessibilityLabel={`فعال‌سازی ${name}`}
          isSelected={active}
          isDisabled={disabled}
          onSelectedChange={(isOn) => {
            // An unconfigured gateway cannot take payments, so open its settings: saving them activates the gateway.
            if (isOn && needsConfiguration) onOpen(method, true);
            else editor.toggleGateway(method, isOn);
          }}
        />
      </View>
      <PaymentSettingsButton
        label={`تنظیمات ${name}`}
        disabled={disabled}
        onPress={() => onOpen(method, false)}
      />
    </View>
  );
}
