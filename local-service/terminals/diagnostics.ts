/*
 * Registers the routes that keep a shop's connection tests. A test starts as PREPARED, and the arm
 * and quiesce routes move the stored record on in place, so a later request sees the new state.
 * The observation route stores nothing: it combines the record with the phone's findings and
 * returns the result.
 */
import { type Ctx, can, type Feature } from "../context";
import { bodyOf, ok, textOf } from "../reply";
import { executorOf, findTerminal, found, now, terminalsOf } from "./records";

const findDiagnostic = (c: Ctx) =>
  found(
    terminalsOf(c.var).diagnostics.find((one) => one.id === c.req.param("id")),
    "آزمایش",
  );

/** Connection tests of terminals. The phone registers each test here before it connects. */
export const diagnostics: Feature = (app) => {
  const PATH = "/v0/terminal-diagnostics";
  app.use(`${PATH}/*`, can("payments.terminals.use"));

  app.post(PATH, can("payments.terminals.use"), async (c) => {
    const { diagnostics } = terminalsOf(c.var);
    const body = await bodyOf(c);
    // A retry with the same key gets the stored test back, so one attempt never makes two records.
    const known = diagnostics.find((one) => one.idempotencyKey === body.idempotencyKey);
    if (known) return ok(c, known);
    // Both lookups can throw while this object is built. They run before the push, so an unknown
    // terminal or a refused phone leaves no record behind.
    const diagnostic = {
      id: `diagnostic-${diagnostics.length + 1}`,
      idempotencyKey: textOf(body.idempotencyKey),
      bankTerminalId: findTerminal(c, body.bankTerminalId).id,
      executorId: executorOf(c).id,
      revision: Number(body.expectedRevision),
      state: "PREPARED" as const,
    };
    diagnostics.push(diagnostic);
    return ok(c, diagnostic, undefined, 201);
  });

  app.post(`${PATH}/:id/arm`, (c) => {
    const diagnostic = findDiagnostic(c);
    // The state must be read before it changes. The first call answers FIRST, and a repeated one
    // answers ALREADY_ARMED and leaves the state alone.
    const dispatch = diagnostic.state === "PREPARED" ? "FIRST" : "ALREADY_ARMED";
    if (dispatch === "FIRST") diagnostic.state = "ARMED";
    return ok(c, { diagnostic, dispatch });
  });

  app.post(`${PATH}/:id/quiesce`, (c) => {
    const diagnostic = findDiagnostic(c);
    const dispatch = diagnostic.state === "ARMED" ? "FIRST" : "ALREADY_ARMED";
    diagnostic.state = "QUIESCED";
    return ok(c, { diagnostic, dispatch });
  });

  app.post(`${PATH}/:id/observation`, async (c) => {
    const { id, bankTerminalId, executorId, revision } = findDiagnostic(c);
    const { reachable, observedAt, terminalId, merchantId, source } = await bodyOf(c);
    // A terminal number outranks `reachable` in the status below.
    const isIdentified = terminalId !== undefined;
    const isReached = reachable === true;
    return ok(c, {
      id: `observation-${id}`,
      bankTerminalId,
      diagnosticId: id,
      executorId,
      revision,
      status: isIdentified ? "IDENTITY_OBSERVED" : isReached ? "CONNECTED_ONLY" : "UNREACHABLE",
      source: "MOBILE",
      observedIdentity: { reachable: isReached, observedAt, terminalId, merchantId, source },
      receivedAt: now(),
    });
  });
};
