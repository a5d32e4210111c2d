import { useState } from "react";
import { Keyboard } from "react-native";
import type {
  PaymentMethodIconKey,
  PaymentMethodScope,
  PaymentMethodType,
} from "@/domain/payments/payment-methods";
import {
  type PaymentMethod,
  usePaymentMethodAvailability,
  usePaymentMethods,
  useSavePaymentAvailability,
  useUpdatePaymentSettingsMethod,
} from "@/records/payment-methods/api";
import {
  hasPaymentAvailabilityEdits,
  mergePaymentAvailability,
  type PaymentAvailabilityEdits,
} from "@/records/payment-methods/availability";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { useRefresh } from "@/ui/list/use-refresh";
import { Toast } from "@/ui/toast";

/** One change by the user: a method switched on or off for a channel, or a method's new name or icon. */
type Change =
  | { channel: PaymentMethodScope; type: PaymentMethodType; isOn: boolean }
  | { type: PaymentMethodType; label: string }
  | { type: PaymentMethodType; icon: PaymentMethodIconKey };

/** Changes to channels, names and icons are saved together. Switching a gateway on or off is saved immediately. */
export function usePaymentMethodsEditor() {
  const list = usePaymentMethods();
  const availability = usePaymentMethodAvailability();
  const saving = useSavePaymentAvailability();
  const toggling = useUpdatePaymentSettingsMethod();
  const [edits, setEdits] = useState<PaymentAvailabilityEdits | null>(null);

  const settings = availability.data && mergePaymentAvailability(availability.data, edits);
  const loadError = list.error ?? availability.error;
  const isLoading = list.isPending || availability.isPending;
  const hasEdits = hasPaymentAvailabilityEdits(edits);

  const { submit, isSubmitting: isSaving } = useSubmitOnce(async () => {
    if (!edits || !hasEdits || !settings || loadError) return;
    Keyboard.dismiss();
    try {
      await saving.mutateAsync(edits);
    } catch {
      // The screen shows `saveError`, and keeps the unsaved changes.
      haptic.error();
      return;
    }
    setEdits(null);
    haptic.success();
    Toast.show({ type: "success", text1: "روش‌های پرداخت ذخیره شد" });
  });

  const { submit: toggleGateway, isSubmitting: isSwitching } = useSubmitOnce(
    async ({ id }: PaymentMethod, active: boolean) => {
      try {
        await toggling.mutateAsync({ id, active });
        haptic.success();
      } catch {
        haptic.error();
      }
    },
  );

  return {
    methods: list.data ?? [],
    settings,
    edits,
    hasEdits,
    isLoading,
    loadError,
    // `refetch` returns nothing, so that `useRefresh` shows no toast if it fails: the screen already shows `loadError`.
    ...useRefresh({
      refetch: async () => void (await Promise.all([list.refetch(), availability.refetch()])),
    }),
    isSaving,
    saveError: saving.error,
    save: () => void submit(),
    discard: () => {
      setEdits(null);
      saving.reset();
    },
    change: (change: Change) => {
      const loaded = availability.data;
      if (!loaded || isSaving) return;
      saving.reset();
      // The baseline is always the latest settings. If a save succeeded but its reply was lost, these settings may
      // already contain the user's changes, and undoing such a change must count as an edit.
      setEdits((before) => ({
        baseline: mergePaymentAvailability(loaded),
        draft: changed(mergePaymentAvailability(loaded, before), change),
      }));
    },
    isSwitching,
    switchError: toggling.error,
    clearSwitchError: toggling.reset,
    toggleGateway: (method: PaymentMethod, active: boolean) => void toggleGateway(method, active),
  };
}

export type PaymentMethodsEditor = ReturnType<typeof usePaymentMethodsEditor>;

function changed(settings: PaymentAvailabilityEdits["draft"], change: Change) {
  const { type } = change;
  if ("label" in change) return { ...settings, labels: { ...settings.labels, [type]: change.label } };
  if ("icon" in change) return { ...settings, icons: { ...settings.icons, [type]: change.icon } };
  const { channel, isOn } = change;
  return { ...settings, [channel]: { ...settings[channel], [type]: isOn } };
}
