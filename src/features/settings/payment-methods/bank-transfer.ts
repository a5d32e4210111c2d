import { asRecord } from "@/core/errors";
import { CARD_NUMBER_LENGTH, IBAN_PATTERN } from "@/domain/payments/bank-card";
import {
  type PaymentMethodAvailabilitySettings,
  type PaymentMethodScope,
  paymentMethodScopes,
} from "@/domain/payments/payment-methods";
import { mergeEdits } from "@/records/merge-edits";

export const BANK_TRANSFER = "BANK_TRANSFER";

/** Whether customers can or must send a picture of the transfer's receipt with their order. */
export const RECEIPT_POLICIES = ["disabled", "optional", "required"] as const;
export type ReceiptPolicy = (typeof RECEIPT_POLICIES)[number];
const DEFAULT_RECEIPT_POLICY = { storefront: "optional", bot: "required" } as const;

const TEXTS = ["cardNumber", "cardHolderName", "bankName", "iban", "instructions"] as const;

/** Where and how customers transfer money to the shop. The texts are not trimmed until they are saved. */
export type BankTransferDraft = Record<(typeof TEXTS)[number], string> & {
  receiptPolicy: { storefront: ReceiptPolicy; bot: ReceiptPolicy };
};

export type BankTransferChannels = Record<PaymentMethodScope, boolean>;

export function toBankTransferDraft(stored: unknown): BankTransferDraft {
  const config = asRecord(stored) ?? {};
  const policies = asRecord(config.receiptPolicy) ?? {};
  const text = (name: string) => (typeof config[name] === "string" ? config[name] : "");
  const policy = (channel: keyof typeof DEFAULT_RECEIPT_POLICY) =>
    RECEIPT_POLICIES.find((one) => one === policies[channel]) ?? DEFAULT_RECEIPT_POLICY[channel];
  return {
    cardNumber: text("cardNumber"),
    cardHolderName: text("cardHolderName"),
    bankName: text("bankName"),
    iban: text("iban"),
    instructions: text("instructions"),
    receiptPolicy: { storefront: policy("storefront"), bot: policy("bot") },
  };
}

/** Leaves out empty fields. The server replaces the whole configuration, which deletes their old values. */
export function toBankTransferConfigPayload(draft: BankTransferDraft): Record<string, unknown> {
  const filled = TEXTS.map((name) => [name, draft[name].trim()]).filter(([, text]) => text);
  return { ...Object.fromEntries(filled), receiptPolicy: draft.receiptPolicy };
}

/** Whether the card number or the IBAN is complete, so that customers can transfer money to it. */
export const hasPayableIdentifier = ({ cardNumber, iban }: BankTransferDraft): boolean =>
  cardNumber.trim().length === CARD_NUMBER_LENGTH || IBAN_PATTERN.test(iban.trim());

export const isSameBankTransferDraft = (one: BankTransferDraft, other: BankTransferDraft): boolean =>
  Object.keys(mergeEdits(one, other)).length === 0;

type AcceptanceState = {
  current: BankTransferDraft;
  saved: BankTransferDraft;
  /** Whether the payment method is active on the server. */
  isActive: boolean;
  /** True if the user has switched the method on, false if off, null if the user has not used the switch. */
  choice: boolean | null;
};

/**
 * Whether the payment method will be active once the draft is saved. It needs a complete card number or IBAN. If the
 * user has not used the switch, adding the first complete number activates the method, and replacing a number does
 * not change its state.
 */
export const isTransferAccepted = ({ current, saved, isActive, choice }: AcceptanceState): boolean =>
  hasPayableIdentifier(current) && (choice ?? (isActive || !hasPayableIdentifier(saved)));

type ChannelMaps = Partial<Record<PaymentMethodScope, Partial<Record<string, boolean>>>>;

export function readBankTransferChannels(settings: ChannelMaps): BankTransferChannels {
  return Object.fromEntries(
    paymentMethodScopes.map((scope) => [scope, Boolean(settings[scope]?.[BANK_TRANSFER])]),
  ) as BankTransferChannels;
}

/** Returns the settings with bank transfers switched on or off for each channel, and everything else unchanged. */
export function buildAvailabilityUpdate(
  current: PaymentMethodAvailabilitySettings,
  channels: BankTransferChannels,
): PaymentMethodAvailabilitySettings {
  const update = { ...current, labels: { ...current.labels }, icons: { ...current.icons } };
  for (const scope of paymentMethodScopes) {
    update[scope] = { ...current[scope], [BANK_TRANSFER]: channels[scope] };
  }
  return update;
}
