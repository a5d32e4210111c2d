/*
 * Enrolls phones and lets an enrolled phone report in or move to another branch. Enrollment
 * matches on the installation id, while the other two routes find the phone through `executorOf`,
 * which checks the id and secret in the headers. Successful replies pass through `shown`.
 */
import { can, type Feature } from "../context";
import { bodyOf, ok, Refusal, textOf } from "../reply";
import { type ExecutorRecord, executorOf, terminalsOf } from "./records";

/** Removes the enrollment secret, which must not appear in replies. */
const shown = ({ enrollmentSecret: _, ...executor }: ExecutorRecord) => executor;

export const executors: Feature = (app) => {
  app.post("/v0/terminal-executors", can("payments.terminals.use"), async (c) => {
    const { executors } = terminalsOf(c.var);
    const body = await bodyOf(c);
    const installationId = textOf(body.installationId);
    const enrollmentSecret = textOf(body.enrollmentSecret);
    // Enrolling again with the same secret returns the existing record unchanged, even if the
    // platform or branch differs. Another secret is refused, so it cannot replace the first.
    const known = executors.find((one) => one.installationId === installationId);
    if (known && known.enrollmentSecret !== enrollmentSecret)
      throw new Refusal("TERMINAL_EXECUTOR_REFUSED", "این دستگاه پیش‌تر با کلید دیگری ثبت شده است", 409);
    if (known) return ok(c, shown(known));
    const executor = {
      id: `phone-${executors.length + 1}`,
      installationId,
      enrollmentSecret,
      platform: textOf(body.platform),
      branchId: Number(body.branchId),
      posId: null,
      active: true,
    };
    executors.push(executor);
    return ok(c, shown(executor), undefined, 201);
  });

  app.post("/v0/terminal-executors/heartbeat", can("payments.terminals.use"), (c) =>
    ok(c, shown(executorOf(c))),
  );

  app.post("/v0/terminal-executors/:id/rebind", can("payments.terminals.use"), async (c) => {
    const { branchId } = await bodyOf(c);
    // `Object.assign` writes into the stored record and returns it, so the new branch also holds
    // for later requests.
    return ok(c, shown(Object.assign(executorOf(c), { branchId })));
  });
};
