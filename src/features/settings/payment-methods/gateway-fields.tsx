import type { PaymentGatewayField } from "@/domain/payments/gateways";
import { SheetField } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { SettingsCard } from "../kit/card";
import { RadioPills } from "../kit/radio-pills";
import { type GatewayDraft, gatewayFields } from "./gateway-draft";
import type { GatewaySettings } from "./use-gateway-settings";

type GatewayFieldsProps = { settings: GatewaySettings; draft: GatewayDraft };

export function GatewayFields({ settings, draft }: GatewayFieldsProps) {
  const fields = gatewayFields(draft.provider);
  return (
    <SettingsCard className="gap-4">
      {fields.map((field) => (
        <SheetField key={field.key} label={field.label} error={settings.errors[field.key]}>
          {field.inputType === "select" ? (
            <RadioPills
              label={field.label}
              options={field.options ?? []}
              value={draft.values[field.key]}
              disabled={settings.isSaving}
              onChange={(value) => settings.setValue(field.key, value)}
            />
          ) : (
            <TextField field={field} settings={settings} draft={draft} />
          )}
        </SheetField>
      ))}
    </SettingsCard>
  );
}

function TextField({ field, settings, draft }: GatewayFieldsProps & { field: PaymentGatewayField }) {
  const { key, label, secret = false, inputType, maxLength } = field;
  const isStored = secret && draft.savedSecrets[key];
  return (
    <>
      <SheetInput
        value={draft.values[key]}
        placeholder={isStored ? "برای تغییر، مقدار جدید را وارد کنید" : label}
        secureTextEntry={secret}
        autoComplete={secret ? "new-password" : "off"}
        autoCapitalize="none"
        autoCorrect={false}
        keyboardType={inputType === "number" ? "number-pad" : "default"}
        maxLength={maxLength}
        invalid={Boolean(settings.errors[key])}
        readOnly={settings.isSaving}
        onChangeText={(text) => {
          settings.setValue(key, text);
          settings.clearError(key);
        }}
        style={draft.values[key] ? LATIN : undefined}
      />
      {isStored ? (
        <Text className="text-[12px] text-muted-foreground">ذخیره شده؛ خالی بماند تا تغییر نکند.</Text>
      ) : null}
    </>
  );
}

const LATIN = { textAlign: "left", writingDirection: "ltr" } as const;
