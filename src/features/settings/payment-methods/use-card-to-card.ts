/*
 * Runs the card-to-card sheet: it combines the bank transfer method, its config and the channel
 * availability with the user's unsaved edits. Server values and edits are kept apart and laid over
 * each other on each render, so a refetch updates the fields that the user has not touched. The
 * differences feed `isChanged` and are what `save` submits. A successful save clears the edits and
 * closes the sheet, while a failed one leaves them in place.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import { CARD_NUMBER_LENGTH, IBAN_PATTERN } from "@/domain/payments/bank-card";
import type { PaymentMethodScope } from "@/domain/payments/payment-methods";
import { mergeEdits } from "@/records/merge-edits";
import { usePaymentMethodAvailability } from "@/records/payment-methods/api";
import { haptic } from "@/ui/haptic";
import { useSheetSubmit } from "@/ui/sheet/use-sheet-submit";
import { Toast } from "@/ui/toast";
import {
  type BankTransferChannels,
  type BankTransferDraft,
  hasPayableIdentifier,
  isSameBankTransferDraft,
  isTransferAccepted,
  readBankTransferChannels,
} from "./bank-transfer";
import {
  useBankTransferConfig,
  useBankTransferMethod,
  useRefreshBankTransferSources,
  useSaveBankTransfer,
} from "./bank-transfer-api";

/** The user's unsaved changes, which take precedence over the server's values. Closing the sheet keeps them. */
type Edit = {
  details: Partial<BankTransferDraft>;
  channels: Partial<BankTransferChannels>;
  /**
   * Null means that the user has not decided. It is passed on as it is, so that
   * `isTransferAccepted` and the save can tell it from an explicit no.
   */
  acceptance: boolean | null;
};
/**
 * `isEdited` compares with this very object, so a reset must use it and not an equal copy.
 */
const NO_EDIT: Edit = { details: {}, channels: {}, acceptance: null };

export function useCardToCard(isOpen: boolean, close: () => void) {
  const { method, panelDetails, ...list } = useBankTransferMethod();
  const config = useBankTransferConfig(method?.id);
  const availability = usePaymentMethodAvailability();
  const { mutateAsync } = useSaveBankTransfer();
  const [edit, setEdit] = useState(NO_EDIT);

  const refresh = useRefreshBankTransferSources();
  // The effect should run when the sheet opens, not whenever `refresh` is a new function. The
  // effect event calls the latest `refresh` without making it a dependency.
  const refreshOnOpening = useEffectEvent(refresh);
  useEffect(() => {
    if (isOpen) refreshOnOpening();
  }, [isOpen]);

  const saved = config.data ?? null;
  // Null until the config has arrived. After that, an edit holding only `iban` replaces that
  // field, and the rest still comes from the server.
  const current = saved && { ...saved, ...edit.details };
  const savedChannels = availability.data ? readBankTransferChannels(availability.data) : null;
  const channels = savedChannels && { ...savedChannels, ...edit.channels };
  const isActive = method?.active ?? false;
  const isAccepted =
    current !== null && saved !== null
      ? isTransferAccepted({ current, saved, isActive, choice: edit.acceptance })
      : false;
  const changes = {
    details: current && saved ? mergeEdits(current, saved) : {},
    channels: channels && savedChannels ? mergeEdits(channels, savedChannels) : {},
  };
  // This can be true before the user does anything, if `isAccepted` differs from `isActive` for
  // the saved values. So `isEdited` also asks for an edit, while `canSave` does not. Typing a
  // value and then restoring it makes both false again.
  const isChanged =
    current !== null &&
    saved !== null &&
    (isAccepted !== isActive ||
      !isSameBankTransferDraft(current, saved) ||
      Object.keys(changes.channels).length > 0);

  const request = useSheetSubmit({
    isOpen,
    onOpenChange: close,
    send: mutateAsync,
    onFailed: (error) => {
      const text2 = getUserFacingErrorMessage(error, "ذخیره اطلاعات کارت‌به‌کارت انجام نشد");
      Toast.show({ type: "error", text1: "خطا", text2 });
    },
    onDone: (_, sheet) => {
      haptic.success();
      Toast.show({ type: "success", text1: "تنظیمات کارت‌به‌کارت ذخیره شد" });
      // Dropped only after success. If the edits stayed, they would go on covering the server's
      // values the next time the sheet opens.
      setEdit(NO_EDIT);
      sheet.close();
    },
  });

  // Identifier errors are not checked here; they block the save through `canSave`. The request
  // carries the raw choice, not the derived `isAccepted`.
  const save = () => {
    if (!method || !current) return;
    request.submit({ methodId: method.id, choice: edit.acceptance, ...changes });
  };

  const errors = current ? identifierErrors(current) : {};
  // The list counts as loading only while there is no method, so a background refresh does not
  // hide the form. The config counts only once there is a method, because it is requested by that
  // method's id.
  const isLoading =
    (list.isLoading && !method) || (method !== null && config.isPending) || availability.isPending;
  return {
    method,
    maskedCard: typeof panelDetails?.cardNumberMasked === "string" ? panelDetails.cardNumberMasked : "",
    current,
    channels,
    errors,
    isAccepted,
    isPayable: current !== null && hasPayableIdentifier(current),
    isLoading,
    loadError: list.error ?? config.error,
    refresh,
    isSubmitting: request.isSaving,
    isEdited: edit !== NO_EDIT && isChanged,
    canSave: Boolean(method) && !isLoading && !errors.card && !errors.iban && isChanged && !request.isSaving,
    save,
    // Merges into the previous edit, so typing a card number and then an IBAN keeps both.
    changeDetails: (change: Partial<BankTransferDraft>) =>
      setEdit((before) => ({ ...before, details: { ...before.details, ...change } })),
    changeChannel: (scope: PaymentMethodScope, isOn: boolean) =>
      setEdit((before) => ({ ...before, channels: { ...before.channels, [scope]: isOn } })),
    accept: (acceptance: boolean) => setEdit((before) => ({ ...before, acceptance })),
  };
}

export type CardToCard = ReturnType<typeof useCardToCard>;

/**
 * Empty fields give no error, because a shop may fill in just one of the two. A card number of 15
 * characters does give one, and so does an IBAN that fails the pattern. Outer spaces are ignored.
 */
function identifierErrors({ cardNumber, iban }: BankTransferDraft): { card?: string; iban?: string } {
  const [card, account] = [cardNumber.trim(), iban.trim()];
  return {
    card: card && card.length !== CARD_NUMBER_LENGTH ? "شماره کارت باید ۱۶ رقم باشد" : undefined,
    iban: account && !IBAN_PATTERN.test(account) ? "شماره شبا باید IR و ۲۴ رقم باشد" : undefined,
  };
}
