import { z } from "zod";
import { terminalBankStates, terminalPostingStates } from "./attempt";

const id = z.string().min(1);
const positive = z.int().min(1);
const count = z.int().min(0);
const timestamp = z.iso.datetime({ offset: true });
const decimal = z.string().regex(/^(0|[1-9]\d*)(\.\d+)?$/);
const rial = z.string().regex(/^(0|[1-9]\d*)$/);
const positiveRial = z.string().regex(/^[1-9]\d*$/);
const port = z.int().min(1).max(65535);
const fourDigits = z.string().regex(/^\d{4}$/);
/** A number or name that not every terminal has. If it is missing, the service may send null. */
const bankIdentity = id.nullish().transform((value) => value ?? undefined);
const page = <T extends z.ZodType>(item: T) => z.object({ items: z.array(item), nextCursor: id.nullable() });

export const terminalBankStateSchema = z.enum(terminalBankStates);
export const terminalPostingStateSchema = z.enum(terminalPostingStates);
export const terminalCheckoutStateSchema = z.enum([
  "ABANDONED",
  "OPEN",
  "FINALIZING",
  "FINALIZED",
  "REFUNDING",
  "REFUNDED",
]);
const ownershipMode = z.enum(["SHARED", "DEDICATED"]);
const ownershipState = z.enum(["ACTIVE", "TRANSFERRING", "QUIESCED"]);
const armDispatch = z.enum(["FIRST", "ALREADY_ARMED"]);
const checkoutCurrency = z.enum(["IRR", "TMN"]);
// Not enums: other clients of the service have their own channels and platforms, and an unknown value would make the
// whole record invalid.
const channel = id;
const platform = id;

export const terminalEnvelopeSchema = z
  .object({
    success: z.boolean(),
    message: z.string().optional(),
    code: z.string().optional(),
    error: z.string().optional(),
    payload: z.unknown().optional(),
  })
  .refine(({ success, payload }) => !success || payload !== undefined, {
    path: ["payload"],
    error: "Successful response must contain payload",
  });

export const terminalConfigurationSchema = z.object({
  id,
  paymentMethodId: positive,
  revision: positive,
  createdAt: timestamp,
  provider: id,
  protocolProfileId: id,
  host: id,
  port,
  terminalId: bankIdentity,
  merchantId: bankIdentity,
  serialNumber: bankIdentity,
  model: bankIdentity,
  firmwareVersion: bankIdentity,
});

export const bankTerminalSchema = z.object({
  settlementReference: z.string().nullish(),
  settlementNote: z.string().nullish(),
  ownership: z
    .object({
      mode: ownershipMode,
      state: ownershipState,
      epoch: positive,
      executorId: id.nullable(),
      pendingMode: ownershipMode.nullable(),
    })
    .optional(),
  id,
  businessId: id,
  branchId: positive,
  paymentMethodId: positive,
  name: id,
  active: z.boolean(),
  archivedAt: timestamp.nullable(),
  version: positive,
  allowedChannels: z.array(channel),
  allowedPosIds: z.array(positive),
  currentRevision: terminalConfigurationSchema,
  commissionedRevision: positive.nullable(),
  commissionedAt: timestamp.nullable(),
  createdAt: timestamp,
  updatedAt: timestamp,
});

export const terminalExecutorSchema = z.object({
  id,
  installationId: id,
  platform,
  branchId: positive,
  posId: positive.nullable(),
  active: z.boolean(),
});

export const terminalCheckoutSchema = z.object({
  id,
  businessId: id,
  adminId: positive,
  cashierId: positive.nullable(),
  kind: z.enum(["NEW_SALE", "EXISTING_ORDER"]),
  state: terminalCheckoutStateSchema,
  channel,
  branchId: positive,
  posId: positive.nullable(),
  posSessionId: positive.nullable(),
  existingOrderId: positive.nullable(),
  resultingOrderId: positive.nullable(),
  localSaleId: id.nullable(),
  salePreview: z.object({
    customerId: positive.nullable(),
    items: z.array(
      z.object({
        variantId: positive.nullable(),
        quantity: z.number().positive(),
        unitPrice: z.number().min(0).nullable(),
        appliedPriceId: positive.nullable(),
      }),
    ),
    manualPayments: z.array(
      z.object({ paymentMethodId: positive, amount: z.number().min(0), currencyId: positive.nullable() }),
    ),
  }),
  currencyCode: checkoutCurrency,
  currencyId: positive,
  totalAmount: decimal,
  initialCollectedAmount: decimal,
  version: positive,
  createdAt: timestamp,
});

export const terminalReceiptSchema = z.object({
  id,
  attemptId: id,
  terminalId: id,
  merchantId: id.nullable(),
  rrn: id,
  traceNo: id,
  lastFour: fourDigits,
  rialAmount: positiveRial,
  happenedAt: timestamp,
  paymentTransactionId: positive.nullable(),
});

export const terminalAttemptSchema = z.object({
  id,
  businessId: id,
  requestReference: id,
  checkoutId: id,
  paymentPartId: id,
  bankTerminalId: id,
  executorId: id,
  revision: terminalConfigurationSchema,
  bankState: terminalBankStateSchema,
  postingState: terminalPostingStateSchema,
  amount: decimal,
  currencyId: positive,
  rialAmount: positiveRial,
  version: positive,
  ownershipEpoch: positive,
  receipt: terminalReceiptSchema.nullable(),
});

export const terminalOwnershipSchema = z.object({
  pendingMode: ownershipMode.nullish(),
  bankTerminalId: id,
  mode: ownershipMode,
  state: ownershipState,
  epoch: positive,
  executorId: id.nullable(),
  pendingExecutorId: id.nullable(),
  transferId: id.nullable(),
  requiredExecutorIds: z.array(id),
  acknowledgedExecutorIds: z.array(id),
  quiescedAt: timestamp.nullable(),
});

export const terminalAttemptHistorySchema = z.object({
  attempt: terminalAttemptSchema,
  events: z.array(
    z.object({
      id,
      eventId: id,
      sequence: positive,
      type: id,
      actorId: positive,
      source: id,
      createdAt: timestamp,
    }),
  ),
  observations: z.array(
    z.object({
      id,
      eventId: id,
      source: id,
      profileId: id,
      executorId: id,
      createdAt: timestamp,
      payload: z.json(),
    }),
  ),
});

export const terminalDiagnosticSchema = z.object({
  id,
  bankTerminalId: id,
  executorId: id,
  revision: positive,
  state: z.enum(["PREPARED", "ARMED", "QUIESCED"]),
});

export const terminalArmResultSchema = z.object({ attempt: terminalAttemptSchema, dispatch: armDispatch });
export const terminalDiagnosticArmResultSchema = z.object({
  diagnostic: terminalDiagnosticSchema,
  dispatch: armDispatch,
});
export const terminalDiagnosticQuiesceResultSchema = terminalDiagnosticArmResultSchema;
export const terminalCancelCreationResultSchema = z.object({
  cancelled: z.boolean(),
  checkout: terminalCheckoutSchema.nullable(),
});
export const terminalCancelPreparationResultSchema = z.object({
  cancelled: z.boolean(),
  attempt: terminalAttemptSchema.nullable(),
});
export const terminalOrderResultSchema = z.object({ id: positive });
export const terminalCanonicalOrderSchema = terminalOrderResultSchema.extend({
  localId: id,
  receiptNumber: positive,
  orderNumber: id,
  branchId: positive,
  currencyId: positive,
  total: z.union([decimal, z.number().min(0)]),
});
export const terminalOfflineSealResultSchema = z.object({ checkoutId: id, sealed: z.literal(true) });

export const terminalRefundResolutionSchema = z.object({
  id,
  receiptId: id,
  state: z.enum(["PREPARED", "PARTIAL", "UNKNOWN", "RESOLVED"]),
  refundedRial: rial,
  outstandingRial: rial,
  events: z
    .array(
      z.object({
        eventId: id,
        resolvesEventId: id.nullable(),
        amountRial: rial,
        outcome: id,
        reference: id,
        happenedAt: timestamp,
      }),
    )
    .default([]),
});

export const terminalCommissioningObservationSchema = z.object({
  id,
  bankTerminalId: id,
  diagnosticId: id,
  executorId: id,
  revision: positive,
  status: z.enum(["UNREACHABLE", "IDENTITY_MISMATCH", "IDENTITY_OBSERVED", "CONNECTED_ONLY"]),
  source: id,
  observedIdentity: z.object({
    reachable: z.boolean(),
    observedAt: timestamp,
    terminalId: id.optional(),
    merchantId: id.optional(),
    serialNumber: id.optional(),
    model: id.optional(),
    firmwareVersion: id.optional(),
    source: id.optional(),
  }),
  receivedAt: timestamp,
});

export const terminalHandoffPreviewSchema = z.object({
  terminalId: id,
  terminalName: id,
  branchId: positive,
  executorId: id,
  revision: positive,
  action: z.literal("PROBE"),
  redeemed: z.boolean(),
  expiresAt: timestamp,
});
export const terminalHandoffRedemptionSchema = z.object({
  handoffId: id,
  bankTerminalId: id,
  executorId: id,
  revision: positive,
  purpose: z.literal("PROBE"),
});
export const terminalHandoffTicketSchema = z.object({
  id,
  token: id,
  terminalId: id,
  executorId: id,
  expiresAt: timestamp,
  revision: positive,
  purpose: z.literal("PROBE"),
});

export const terminalProfileSchema = z.object({
  id,
  provider: id,
  defaultPort: port.nullable(),
  purchaseAvailable: z.boolean(),
  reason: z.string(),
});

/**
 * Leaves out terminals that this version of the app cannot read, such as new kinds. If all are unreadable, the list is
 * invalid: an empty list would mean that the shop has no terminals.
 */
const bankTerminals = z
  .array(bankTerminalSchema.nullable().catch(null))
  .refine((items) => items.length === 0 || items.some((terminal) => terminal !== null))
  .transform((items) => items.filter((terminal) => terminal !== null));

export const bankTerminalListSchema = z.object({ items: bankTerminals });
export const terminalProfileListSchema = z.object({ items: z.array(terminalProfileSchema) });
export const terminalExecutorListSchema = z.object({ items: z.array(terminalExecutorSchema) });
export const terminalCommissioningListSchema = z.object({
  items: z.array(terminalCommissioningObservationSchema),
});
export const terminalAttemptListSchema = page(terminalAttemptSchema);
export const terminalAuditPageSchema = page(
  z.object({
    id,
    event: id,
    entityType: id,
    entityId: id,
    actorAdminId: positive.nullable(),
    source: id,
    metadata: z.record(z.string(), z.json()).nullable(),
    createdAt: timestamp,
  }),
);

export const terminalOfflineGrantSchema = z.object({
  id,
  businessId: id,
  bankTerminalId: id,
  revisionId: id,
  executorId: id,
  ownershipEpoch: positive,
  posId: positive,
  posSessionId: positive,
  adminId: positive,
  currencyId: positive,
  currencyCode: checkoutCurrency,
  issuedAt: timestamp,
  expiresAt: timestamp,
  maxRialPerAttempt: positiveRial,
  maxTotalRial: positiveRial,
  revocationRequestedAt: timestamp.nullable(),
  quiescedAt: timestamp.nullable(),
  nativeStoppedAt: timestamp.nullable(),
});
export const terminalOfflineGrantIssuedSchema = terminalOfflineGrantSchema.extend({
  revision: terminalConfigurationSchema,
});
export const terminalOfflineImportSchema = z.object({
  id,
  grantId: id,
  localAttemptId: id,
  checkoutId: id,
  attemptId: id.nullable(),
  state: id,
  reason: z.string().nullable(),
  createdAt: timestamp,
  resolution: z
    .object({ outcome: id, externalReference: id, happenedAt: timestamp, orderId: positive.nullable() })
    .nullable(),
});
export const terminalOfflineIncidentSchema = terminalOfflineImportSchema.extend({
  bankTerminalId: id,
  nativeStoppedAt: timestamp.nullable(),
  localSaleFinalized: z.boolean(),
  terminalId: id.nullable(),
  currencyId: positive,
  amount: decimal,
  rialAmount: positiveRial,
  bankState: terminalBankStateSchema,
  armedAt: timestamp,
  receipt: z
    .object({ terminalId: id, rrn: id, traceNo: id, merchantId: id.optional(), lastFour: fourDigits })
    .nullable(),
});
export const terminalOfflineIncidentPageSchema = page(terminalOfflineIncidentSchema);

const waitingPayments = z.object({
  count,
  oldestAt: timestamp.nullable(),
  byCurrency: z.array(z.object({ currencyId: positive, currencyCode: id.optional(), amount: decimal })),
});
export const terminalHealthSchema = z.object({
  generatedAt: timestamp,
  unknownPayments: waitingPayments,
  unpostedReceipts: waitingPayments,
  offlineIncidents: z.object({ count, oldestAt: timestamp.nullable() }),
  alerts: z.array(z.object({ code: id, count, oldestAt: timestamp.nullable() })),
});

export type TerminalRevision = z.infer<typeof terminalConfigurationSchema>;
export type BankTerminal = z.infer<typeof bankTerminalSchema>;
export type TerminalExecutor = z.infer<typeof terminalExecutorSchema>;
export type TerminalCheckout = z.infer<typeof terminalCheckoutSchema>;
export type TerminalServerReceipt = z.infer<typeof terminalReceiptSchema>;
/** The service's record of an attempt; the phone's own is `TerminalAttempt`. */
export type TerminalServerAttempt = z.infer<typeof terminalAttemptSchema>;
export type TerminalAttemptHistory = z.infer<typeof terminalAttemptHistorySchema>;
export type TerminalDiagnostic = z.infer<typeof terminalDiagnosticSchema>;
export type TerminalArmResult = z.infer<typeof terminalArmResultSchema>;
export type TerminalCancelPreparationResult = z.infer<typeof terminalCancelPreparationResultSchema>;
export type TerminalRefundResolution = z.infer<typeof terminalRefundResolutionSchema>;
