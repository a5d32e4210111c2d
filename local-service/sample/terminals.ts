/*
 * Supplies two example card terminals for a business, or none if the business starts empty. Both
 * come from one builder, which fills in everything that they have in common.
 */
import { findBankTerminalProfile } from "@/domain/terminals/profiles";
import type { BankTerminal } from "@/domain/terminals/records";
import type { Place } from "../shop";
import { MAIN_BRANCH } from "./branches";

const CARD_READER_METHOD = 2;

/**
 * The connection details go into the current revision, while name, branch and channels belong to
 * the terminal itself. No revision is commissioned yet.
 */
const terminal = (
  businessId: string,
  id: string,
  name: string,
  protocolProfileId: string,
  host: string,
  port: number,
  bankIds: { terminalId: string; merchantId?: string },
): BankTerminal => {
  // One moment serves the terminal, its last update and its first revision, so the three agree.
  const createdAt = "2026-02-10T08:30:00.000Z";
  // The provider is looked up from the protocol profile, and an unknown profile id leaves it
  // empty.
  return {
    id,
    businessId,
    name,
    branchId: MAIN_BRANCH,
    paymentMethodId: CARD_READER_METHOD,
    active: true,
    archivedAt: null,
    version: 1,
    allowedChannels: ["mobile", "pos"],
    allowedPosIds: [1],
    settlementReference: null,
    settlementNote: null,
    currentRevision: {
      id: `${id}-r1`,
      paymentMethodId: CARD_READER_METHOD,
      revision: 1,
      createdAt,
      provider: findBankTerminalProfile(protocolProfileId)?.provider ?? "",
      protocolProfileId,
      host,
      port,
      terminalId: bankIds.terminalId,
      merchantId: bankIds.merchantId,
      serialNumber: undefined,
      model: undefined,
      firmwareVersion: undefined,
    },
    commissionedRevision: null,
    commissionedAt: null,
    createdAt,
    updatedAt: createdAt,
  };
};

export function sampleTerminals({ business }: Place): BankTerminal[] {
  if (business.filled === "empty") return [];
  // The business id prefixes the terminal ids, which keeps them distinct between businesses.
  const { id } = business;
  return [
    terminal(id, `${id}-sadad`, "کارتخوان سداد پیشخوان", "sadad-pcpos-1.6", "192.168.1.20", 8888, {
      terminalId: "12345678",
      merchantId: "M1",
    }),
    terminal(id, `${id}-novin`, "کارتخوان نوین انبار", "novin-pcpos-5", "192.168.1.21", 8889, {
      terminalId: "87654321",
    }),
  ];
}
