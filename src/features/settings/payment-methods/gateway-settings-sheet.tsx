import { useEffect, useState } from "react";
import { View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { paymentGatewayDefinitions, paymentGatewayKeys } from "@/domain/payments/gateways";
import type { PaymentMethod } from "@/records/payment-methods/api";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";
import { SettingsCard, SwitchRow } from "../kit/card";
import { RadioPills } from "../kit/radio-pills";
import { SheetLoading } from "../kit/sheet-states";
import { GatewayFields } from "./gateway-fields";
import { PaymentSettingsButton, PaymentSettingsError, paymentStyles } from "./payment-widgets";
import { type GatewaySettings, useGatewaySettings } from "./use-gateway-settings";

type GatewaySettingsSheetProps = {
  method: PaymentMethod;
  isOpen: boolean;
  /** True if the user tried to switch on an unconfigured gateway: saving its settings then activates it. */
  activateOnSave: boolean;
  onClose: () => void;
  onEdited: (sheet: string, isEdited: boolean) => void;
};

/** The settings of one online gateway, such as its merchant ID. The server never returns stored secrets. */
export function GatewaySettingsSheet(props: GatewaySettingsSheetProps) {
  const { method, isOpen, activateOnSave, onClose, onEdited } = props;
  const settings = useGatewaySettings({ method, isOpen, activateOnSave, close: onClose });
  const { config, isLoaded, draft, isChanged, isSaving } = settings;
  useEffect(() => onEdited(`gateway ${method.id}`, isChanged), [onEdited, method.id, isChanged]);
  const [asksToDiscard, setAsksToDiscard] = useState(false);
  return (
    <>
      <AppSheet
        isOpen={isOpen}
        onClose={onClose}
        title={method.name}
        primaryLabel={isSaving ? "در حال ذخیره" : "ذخیره"}
        primaryAccessibilityLabel={`ذخیره تنظیمات ${method.name}`}
        primaryDisabled={!isLoaded || !draft || !isChanged || isSaving}
        onPrimaryPress={settings.save}
      >
        {config.isError && !config.isFetching ? (
          <PaymentSettingsError
            message={getUserFacingErrorMessage(config.error, "دریافت تنظیمات درگاه انجام نشد")}
            onRetry={() => void config.refetch()}
          />
        ) : !isLoaded ? (
          <SheetLoading label="در حال دریافت تنظیمات درگاه" showsLabel={false} />
        ) : (
          <GatewayForm method={method} settings={settings} onDiscard={() => setAsksToDiscard(true)} />
        )}
      </AppSheet>
      <ConfirmDialog
        open={asksToDiscard}
        onOpenChange={setAsksToDiscard}
        title="تغییرات کنار گذاشته شود؟"
        description="اطلاعات ذخیره‌شده درگاه باقی می‌ماند."
        confirmLabel="کنار گذاشتن"
        cancelLabel="ادامه ویرایش"
        confirmTone="danger"
        onConfirm={settings.discard}
      />
    </>
  );
}

/** The gateway providers to choose from, except the development simulator, which has its own payment method. */
const PROVIDERS = paymentGatewayKeys
  .filter((key) => key !== "internal_dev")
  .map((value) => ({ value, label: paymentGatewayDefinitions[value].displayName }));

type GatewayFormProps = { method: PaymentMethod; settings: GatewaySettings; onDiscard: () => void };

function GatewayForm({ method, settings, onDiscard }: GatewayFormProps) {
  const { provider, draft, isActive, isChanged, isSaving, saveError } = settings;
  return (
    <>
      <SettingsCard>
        <SwitchRow
          label="فعال‌سازی درگاه"
          accessibilityLabel={`فعال‌سازی ${method.name}`}
          isOn={isActive}
          disabled={isSaving}
          onChange={settings.switchTo}
        />
      </SettingsCard>
      {provider ? null : (
        <View className={paymentStyles.group}>
          <Text className={paymentStyles.label}>ارائه‌دهنده درگاه</Text>
          <RadioPills
            label="ارائه‌دهنده درگاه"
            options={PROVIDERS}
            value={draft?.provider}
            disabled={isSaving}
            onChange={settings.chooseProvider}
          />
        </View>
      )}
      {draft ? <GatewayFields settings={settings} draft={draft} /> : null}
      {saveError ? (
        <PaymentSettingsError
          message={getUserFacingErrorMessage(saveError, "ذخیره تنظیمات درگاه انجام نشد")}
        />
      ) : null}
      {isChanged ? (
        <PaymentSettingsButton label="کنار گذاشتن تغییرات" disabled={isSaving} onPress={onDiscard} />
      ) : null}
    </>
  );
}
