import { z } from "zod";
import { canonicalJSON } from "./canonical-json";
import { type DeviceDocument, deviceDocumentSchema } from "./device-document";
import { sha256Hex } from "./sha256";

export const canonicalDocumentJSON = (document: DeviceDocument) =>
  canonicalJSON(z.encode(deviceDocumentSchema, document));

/** Returns the hash by which the server tells a resent document from a different one with the same id. */
export const documentHash = (document: DeviceDocument) => sha256Hex(canonicalDocumentJSON(document));
