/*
 * Lets users list, count, approve and reject held operations. Every route starts from `seenBy`, so
 * a request that the user may not see is missing from lists and counts and is answered as "not
 * found" when asked for by id. The decision itself is left to `decide`, after the checks here on
 * who asks and on the current status.
 */
import { type Ctx, can, type Feature, holds, refusePermission } from "../context";
import { bodyOf, invalid, notFound, ok, refuse, textOf } from "../reply";
import { decide } from "./approval-desk";
import { booksOf } from "./records";
import { pageOf } from "./replies";

/** Users who may approve see all approval requests, others only their own. */
const seenBy = (c: Ctx) =>
  booksOf(c.var).held.filter(
    ({ request }) => holds(c, "finance.approve") || request.maker?.id === c.var.person.id,
  );

const find = (c: Ctx) => seenBy(c).find(({ request }) => request.id === c.req.param("id"));

export const approvals: Feature = (app) => {
  const mayRead = can("finance.approve", "treasury.record", "expenses.record", "inventory.documents");

  app.get("/v0/accounting/approvals", mayRead, (c) => {
    const status = c.req.query("status");
    const found = seenBy(c).map(({ request }) => request);
    return ok(
      c,
      pageOf(
        c,
        found.filter((one) => !status || one.status === status),
      ),
    );
  });

  app.get("/v0/accounting/approvals/count", mayRead, (c) =>
    ok(c, {
      pending: seenBy(c).filter(({ request }) => request.status === "PENDING").length,
      canApprove: holds(c, "finance.approve"),
    }),
  );

  app.get("/v0/accounting/approvals/:id", mayRead, (c) => {
    const held = find(c);
    return held ? ok(c, { approvalRequest: held.request }) : notFound(c, "درخواست تأیید");
  });

  app.post("/v0/accounting/approvals/:id/approve", can("finance.approve"), (c) => {
    const held = find(c);
    if (!held) return notFound(c, "درخواست تأیید");
    const { request } = held;
    // Nobody approves their own request, even with the permission to approve.
    if (request.maker?.id === c.var.person.id) return refusePermission(c);
    if (request.status === "REJECTED") return refuse(c, 409, "DECIDED", "این درخواست پیش‌تر رد شده است");
    // Approving again succeeds but skips `decide`, so the operation is not carried out twice.
    // `replayed` tells the client which case it was.
    const replayed = request.status === "APPROVED";
    if (!replayed) decide(held, c.var.person, "APPROVED");
    return ok(c, { approvalRequest: request, replayed }, "درخواست تأیید شد");
  });

  // Open to everyone who may read, so makers can withdraw their own requests.
  app.post("/v0/accounting/approvals/:id/reject", mayRead, async (c) => {
    const held = find(c);
    if (!held) return notFound(c, "درخواست تأیید");
    const reason = textOf((await bodyOf(c)).reason);
    if (!reason) return invalid(c, "علت را بنویسید");
    // Stricter than approving: a second rejection gets a 409 too, which keeps the first reason and
    // decider.
    if (held.request.status !== "PENDING") {
      return refuse(c, 409, "DECIDED", "دربارهٔ این درخواست پیش‌تر تصمیم گرفته شده است");
    }
    decide(held, c.var.person, "REJECTED", reason);
    return ok(c, { approvalRequest: held.request }, "درخواست رد شد");
  });
};
