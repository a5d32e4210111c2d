import { z } from "zod";
import { attentionItemKindSchema } from "@/domain/documents/attention";
import { businessDocumentTypeSchema } from "@/domain/documents/enums";
import { engineVersionSchema } from "@/domain/documents/sales-pricing";
import {
  businessDate,
  contractIssue,
  deviceNumberValue,
  instant,
  text,
  uuidV7Id,
  whenValid,
} from "@/domain/documents/wire";
import { deviceDocumentSchema } from "./device-document";
import { checkEnvelope } from "./device-envelope-checks";

export const DEVICE_ENVELOPE_VERSION = 3;

// Capabilities that a device reports to the server
export const DEVICE_ENVELOPE_CAPABILITY = "device-envelope-v3";
export const TILL_V3_HISTORY_CAPABILITY = "till-v3-history";
export const TILL_TAGGED_CASH_CAPABILITY = "till-tagged-cash";

export const ENVELOPE_REFUSAL_CODES = [
  "AUTH_FAILED",
  "MALFORMED",
  "UNKNOWN_VERSION",
  "IDEMPOTENCY_CONFLICT",
] as const;

export const deviceGrantRefSchema = z.strictObject({ ref: text(2048) });

const envelopeRecord = z.strictObject({
  schemaVersion: z.literal(DEVICE_ENVELOPE_VERSION),
  id: uuidV7Id,
  deviceId: text(128),
  /** Sequence number of the envelope among all envelopes that this device has sent. */
  sequence: deviceNumberValue,
  occurredAt: instant,
  businessDate,
  engineVersion: engineVersionSchema,
  grant: deviceGrantRefSchema.nullable(),
  documents: z.array(deviceDocumentSchema).min(1).max(50),
});

/** All documents of one event at a till, for example a sale and its payment, submitted together. */
export const deviceEnvelopeSchema = envelopeRecord.superRefine(checkEnvelope, whenValid);

export type DeviceEnvelope = z.output<typeof envelopeRecord>;
export type DeviceEnvelopeWire = z.input<typeof envelopeRecord>;

export const parseDeviceEnvelope = (value: unknown) => deviceEnvelopeSchema.safeParse(value);
export const encodeDeviceEnvelope = (envelope: DeviceEnvelope): DeviceEnvelopeWire =>
  z.encode(deviceEnvelopeSchema, envelope);
export const stringifyDeviceEnvelope = (envelope: DeviceEnvelope) =>
  JSON.stringify(encodeDeviceEnvelope(envelope));

// The two result schemas accept unknown fields, document types and refusal codes, which a newer server may send.

export const deviceDocumentResultSchema = z.looseObject({
  documentId: uuidV7Id,
  documentType: z.string().min(1).max(64),
  status: z.enum(["ADMITTED", "DUPLICATE", "HELD"]),
  /** The number that the server gave the document. */
  number: z.int().positive().nullable(),
  attention: z.array(attentionItemKindSchema).max(50),
});

export const deviceEnvelopeResultSchema = z
  .looseObject({
    envelopeId: uuidV7Id,
    status: z.enum(["ADMITTED", "DUPLICATE", "REFUSED"]),
    refusal: z.looseObject({ code: z.string().min(1).max(64), message: z.string().max(1000) }).nullable(),
    documents: z.array(deviceDocumentResultSchema).max(50),
  })
  .superRefine(({ status, refusal, documents }, context) => {
    const isRefused = status === "REFUSED";
    if (isRefused === (refusal !== null) && !(isRefused && documents.length > 0)) return;
    const message = "پوشهٔ ردشده فقط علت رد دارد و پوشهٔ پذیرفته علت رد ندارد.";
    contractIssue(context, "ENVELOPE_RESULT", message, ["refusal"]);
  }, whenValid);

/** The server's record of a document that it accepted. */
export const deviceSubmissionRecordSchema = z.strictObject({
  documentId: uuidV7Id,
  documentType: businessDocumentTypeSchema,
  deviceId: text(128),
  envelopeId: uuidV7Id,
  documentHash: z.string().regex(/^[0-9a-f]{64}$/),
  result: deviceDocumentResultSchema,
  acceptedAt: instant,
});

export type DeviceEnvelopeResult = z.output<typeof deviceEnvelopeResultSchema>;
export type DeviceSubmissionRecord = z.output<typeof deviceSubmissionRecordSchema>;
