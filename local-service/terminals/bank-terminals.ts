/*
 * Lists, adds and edits the shop's card terminals. Adding and editing share `writeTerminal`, which
 * checks the body, fills in the terminal and gives it a new current revision. Two counters rise
 * with a save: `version` stops an edit based on an old copy, and the revision number lets a
 * payment attempt notice changed settings.
 */
import { findBankTerminalProfile } from "@/domain/terminals/profiles";
import type { BankTerminal } from "@/domain/terminals/records";
import { can, type Feature } from "../context";
import { type Body, bodyOf, ok, Refusal, textOf } from "../reply";
import { findTerminal, now, terminalsOf } from "./records";

const mayRead = can("payments.terminals.use", "payments.terminals.manage", "payments.terminals.reconcile");

/**
 * Changes the given object in place, and throws before the first change if the body is incomplete.
 * The body must describe the whole terminal: a settlement note left out becomes null instead of
 * keeping its old value.
 */
function writeTerminal(terminal: BankTerminal, body: Body) {
  const profile = findBankTerminalProfile(String(body.protocolProfileId), String(body.provider));
  const name = textOf(body.name);
  if (!profile || !name || !textOf(body.host)) throw new Refusal("VALIDATION", "مشخصات کارتخوان کامل نیست");
  const at = now();
  const revision = terminal.currentRevision.revision + 1;
  // Turns blank text into undefined, so a detail that was not given is absent rather than empty.
  const known = (field: string) => textOf(body[field]) || undefined;
  Object.assign(terminal, {
    name,
    branchId: Number(body.branchId),
    paymentMethodId: Number(body.paymentMethodId),
    settlementReference: body.settlementReference ?? null,
    settlementNote: body.settlementNote ?? null,
    allowedChannels: body.allowedChannels,
    allowedPosIds: body.allowedPosIds,
    version: terminal.version + 1,
    updatedAt: at,
    currentRevision: {
      id: `${terminal.id}-r${revision}`,
      paymentMethodId: Number(body.paymentMethodId),
      revision,
      createdAt: at,
      provider: profile.provider,
      protocolProfileId: profile.id,
      host: textOf(body.host),
      port: Number(body.port),
      terminalId: known("terminalId"),
      merchantId: known("merchantId"),
      serialNumber: known("serialNumber"),
      model: known("model"),
      firmwareVersion: known("firmwareVersion"),
    },
  });
}

export const bankTerminals: Feature = (app) => {
  app.get("/v0/bank-terminals", mayRead, (c) => {
    const withArchived = c.req.query("includeArchived") === "true";
    const items = terminalsOf(c.var).terminals.filter((one) => withArchived || !one.archivedAt);
    return ok(c, { items });
  });

  app.get("/v0/bank-terminals/runtime", can("payments.terminals.use"), (c) => {
    const { branchId, channel } = c.req.query();
    // Without a `branchId` the number is NaN, which equals nothing, so the list is empty.
    const items = terminalsOf(c.var).terminals.filter(
      (one) => one.active && one.branchId === Number(branchId) && one.allowedChannels.includes(channel),
    );
    return ok(c, { items });
  });

  app.get("/v0/bank-terminals/:id", mayRead, (c) => ok(c, findTerminal(c, c.req.param("id"))));

  app.post("/v0/bank-terminals", can("payments.terminals.manage"), async (c) => {
    const { terminals } = terminalsOf(c.var);
    const at = now();
    // Both counters start at 0 because `writeTerminal` adds one to each: a new terminal is stored
    // with version 1 and a revision whose id ends in "-r1".
    const terminal = {
      id: `${c.var.business.id}-terminal-${terminals.length + 1}`,
      businessId: c.var.business.id,
      active: true,
      archivedAt: null,
      version: 0,
      currentRevision: { revision: 0 },
      commissionedRevision: null,
      commissionedAt: null,
      createdAt: at,
    } as BankTerminal;
    // Filled in before it is pushed, so a refused body adds nothing to the list.
    writeTerminal(terminal, await bodyOf(c));
    terminals.push(terminal);
    return ok(c, terminal, "کارتخوان ثبت شد", 201);
  });

  app.patch("/v0/bank-terminals/:id", can("payments.terminals.manage"), async (c) => {
    const terminal = findTerminal(c, c.req.param("id"));
    const body = await bodyOf(c);
    // If two people load version 3, the first save makes it 4, and the second, still expecting 3,
    // is refused instead of overwriting the first.
    if (body.expectedVersion !== terminal.version)
      throw new Refusal("VERSION_CONFLICT", "این کارتخوان در جای دیگری تغییر کرده است", 409);
    writeTerminal(terminal, body);
    return ok(c, terminal, "کارتخوان ذخیره شد");
  });
};
