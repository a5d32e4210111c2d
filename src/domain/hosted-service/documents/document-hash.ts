import { z } from "zod";
import { canonicalJSON } from "./canonical-json";
import { type DeviceDocument, deviceDocumentSchema } from "./device-document";
import { sha256Hex } from "./sha256";

export const canonicalDocumentJSON = (document: DeviceDocument) =>
  canonicalJSON(z.encode(deviceDocumentSchema, document));

/** Tells a resent document (same hash) from a different document with the same id. */
export const documentHash = (document: DeviceDocument) => sha256Hex(canonicalDocumentJSON(document));
