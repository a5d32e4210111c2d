/*
 * Runs the settings sheet of one gateway: it lays the typed values over the fetched config, checks
 * them and submits them. The draft is rebuilt on each render from `config.data` and `typed`, so a
 * colleague's change shows up in fields the user has not typed in. `save` stops at the first sign
 * of errors and otherwise sends the payload with the active state. Success and `discard` both
 * clear the local edits.
 */
import { useState } from "react";
import { Keyboard } from "react-native";
import { isPaymentGatewayKey, type PaymentGatewayKey } from "@/domain/payments/gateways";
import {
  type PaymentMethod,
  useEditableGatewayConfig,
  useUpdatePaymentSettingsMethod,
} from "@/records/payment-methods/api";
import { haptic } from "@/ui/haptic";
import { useSheetSubmit } from "@/ui/sheet/use-sheet-submit";
import { Toast } from "@/ui/toast";
import {
  createGatewayDraft,
  type GatewayDraft,
  gatewayConfigPayload,
  gatewayProviderForMethod,
} from "./gateway-draft";

type Options = { method: PaymentMethod; isOpen: boolean; activateOnSave: boolean; close: () => void };

/** The edited settings of one gateway, kept until they are saved or discarded. */
export function useGatewaySettings({ method, isOpen, activateOnSave, close }: Options) {
  const config = useEditableGatewayConfig(method.id, isOpen);
  const update = useUpdatePaymentSettingsMethod();
  // Matters only while neither the stored config nor the method tells the provider, because
  // `provider` takes precedence in `shown`.
  const [chosen, setChosen] = useState<PaymentGatewayKey | null>(null);
  // What the user has typed for each provider. It takes precedence over the server's values.
  const [typed, setTyped] = useState<Partial<Record<PaymentGatewayKey, GatewayDraft["values"]>>>({});
  // Null means that the switch was not touched. Moving it and then back still counts as an edit.
  const [switchedTo, setSwitchedTo] = useState<boolean | null>(null);
  const [errors, setErrors] = useState<Record<string, string>>({});

  const isEdited = chosen !== null || switchedTo !== null || Object.keys(typed).length > 0;
  // Once the user has edited something, the form stays visible while the settings are refetched.
  const isLoaded = config.isSuccess && (isEdited || !config.isFetching);
  const stored = config.data?.provider;
  const provider = isPaymentGatewayKey(stored) ? stored : gatewayProviderForMethod(method);
  const shown = provider ?? chosen;
  const draft = shown && config.data ? createGatewayDraft(shown, config.data, typed[shown]) : null;
  // `??` keeps an explicit false: with `activateOnSave` true and the switch turned off, the
  // gateway is saved as inactive.
  const isActive = switchedTo ?? (activateOnSave || method.active);
  // Opening an inactive gateway in order to activate it is already a change, so it can be saved
  // with nothing typed.
  const isChanged = isEdited || (activateOnSave && !method.active);

  const forget = () => {
    setChosen(null);
    setTyped({});
    setSwitchedTo(null);
    setErrors({});
  };
  const request = useSheetSubmit({
    isOpen,
    onOpenChange: close,
    send: update.mutateAsync,
    onDone: (_, sheet) => {
      forget();
      haptic.success();
      Toast.show({ type: "success", text1: "تنظیمات درگاه ذخیره شد" });
      sheet.close();
    },
  });
  const save = () => {
    // Before any edit, a running refetch also stops the save, so old settings are not submitted
    // while newer ones are on their way.
    if (!isLoaded || !draft) return;
    const { payload, errors: problems } = gatewayConfigPayload(draft);
    // Set even when there are no problems, which removes the messages of an earlier attempt.
    setErrors(problems);
    if (Object.keys(problems).length > 0) return;
    Keyboard.dismiss();
    request.submit({ id: method.id, active: isActive, config: payload });
  };

  return {
    config,
    isLoaded,
    provider,
    draft,
    errors,
    isActive,
    isChanged,
    isSaving: request.isSaving,
    /** Shown in the sheet, which keeps what was typed. */
    saveError: update.error,
    save,
    switchTo: setSwitchedTo,
    chooseProvider: (key: PaymentGatewayKey) => {
      setChosen(key);
      setErrors({});
    },
    // Values are stored under the provider on display, so text typed for one provider does not
    // appear under another. Before a provider is known, this does nothing.
    setValue: (key: string, value: string) =>
      shown && setTyped((before) => ({ ...before, [shown]: { ...before[shown], [key]: value } })),
    clearError: (key: string) => setErrors(({ [key]: _, ...others }) => others),
    discard: () => {
      forget();
      // Clears the mutation's error as well; otherwise `saveError` would still be there after the
      // edits are gone.
      update.reset();
    },
  };
}

export type GatewaySettings = ReturnType<typeof useGatewaySettings>;
