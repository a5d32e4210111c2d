/*
 * Lists cheques, shows a single one and moves it from one status to another. The list applies its
 * filters to the books on each request and sends cheques without their next steps, while the other
 * two routes reply with the fuller form from `showCheque`. The status change itself is left to
 * `moveCheque`, which works on the record in the books, so later reads see the result.
 */
import { CHEQUE_DUE_DATE_EXTENSION, chequeDueDateExtendable } from "@/domain/accounting/cheque-rules";
import { chequeActionsFrom } from "@/domain/accounting/cheque-transitions";
import type { ChequeRecord } from "@/domain/accounting/records";
import { matches } from "@/domain/text/search";
import { can, type Feature } from "../context";
import { bodyOf, notFound, ok, textOf } from "../reply";
import { CHEQUE_VIEWS, moveCheque, withDaysToDue } from "./record-cheque";
import { booksOf } from "./records";
import { pageOf, recordOnce } from "./replies";

/** The cheque with its possible next steps, for replies about a single cheque. The cheque list leaves these out. */
export const showCheque = (cheque: ChequeRecord): ChequeRecord => ({
  ...withDaysToDue(cheque),
  actions: chequeActionsFrom(cheque.kind, cheque.status, cheque.direction).map((move) => ({
    toStatus: move.to,
    action: move.action,
    account: move.account,
    accountRequired: move.accountRequired,
    reasonRequired: move.reasonRequired,
    destructive: move.destructive,
    help: move.help,
  })),
  dueDateExtension: {
    allowed: chequeDueDateExtendable(cheque.kind, cheque.status, cheque.direction),
    label: CHEQUE_DUE_DATE_EXTENSION.action,
    help: CHEQUE_DUE_DATE_EXTENSION.help,
  },
  revert: revertOf(cheque),
});

/** The latest step can be reverted unless it is the first. The app only refers users to the web panel for this. */
const revertOf = ({ events = [] }: ChequeRecord): ChequeRecord["revert"] =>
  events.length > 1 ? { allowed: true, step: events[events.length - 1].title } : null;

export const cheques: Feature = (app) => {
  app.get("/v0/treasury/cheques", can("cheques.view"), (c) => {
    const { view = "", q, partyId, dueFrom, dueTo } = c.req.query();
    // A missing or unknown view shows every cheque instead of failing.
    const isInView = CHEQUE_VIEWS[view] ?? (() => true);
    // Due dates are ISO text, so comparing them as strings puts them in date order, and both ends
    // of the range are included. Sorting happens on the filtered copy and leaves the order in the
    // books alone.
    const found = booksOf(c.var)
      .cheques.filter(
        (one) =>
          isInView(one) &&
          (!partyId || one.party.id === partyId) &&
          (!dueFrom || one.dueDate >= dueFrom) &&
          (!dueTo || one.dueDate <= dueTo) &&
          matches(q, one.number, one.sayadId, one.party.displayName, one.bankName),
      )
      .sort((a, b) => a.dueDate.localeCompare(b.dueDate));
    // Added up before paging, so the total covers all matching cheques and not just those on the
    // requested page.
    const totalAmount = found.reduce((sum, one) => sum + Number(one.amount), 0);
    return ok(c, { ...pageOf(c, found.map(withDaysToDue)), totalAmount });
  });

  app.get("/v0/treasury/cheques/:id", can("cheques.view"), (c) => {
    const cheque = booksOf(c.var).cheques.find((one) => one.id === c.req.param("id"));
    return cheque ? ok(c, { cheque: showCheque(cheque) }) : notFound(c, "چک");
  });

  app.post("/v0/treasury/cheques/:id/transition", can("cheques.manage"), async (c) => {
    const cheque = booksOf(c.var).cheques.find((one) => one.id === c.req.param("id"));
    if (!cheque) return notFound(c, "چک");
    const body = await bodyOf(c);
    return recordOnce(c, body, "وضعیت چک تغییر کرد", () => {
      // An empty date, account or reason is passed as undefined, so that `moveCheque` can tell
      // that it was not given.
      moveCheque(booksOf(c.var), cheque, {
        toStatus: textOf(body.toStatus),
        date: textOf(body.date) || undefined,
        accountId: textOf(body.accountId) || undefined,
        reason: textOf(body.reason) || undefined,
      });
      // Built after the move, so the next steps and the step that can be reverted belong to the
      // new status.
      return { cheque: showCheque(cheque) };
    });
  });
};
