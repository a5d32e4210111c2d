/*
 * Works out what a user can do with an order by combining the actions that the order allows with
 * the user's rights. The permitted moves are gathered first and one of them becomes the next step;
 * the remaining moves come before the tasks that are not moves. Nothing is stored, so the result
 * depends on the two arguments alone.
 */
import { type ForwardMove, MOVES, type OnlineOrderMove, primaryMove } from "@/domain/orders/online-order";
import type { OnlineOrderDetail } from "@/domain/orders/online-order-records";
import type { OnlineOrderPermissions } from "./permissions";

/**
 * This sequence is also the one in which the tasks are offered. `OtherTask` derives from it, so a
 * new entry must get a condition in `isOffered` to compile.
 */
const OTHER_TASKS = [
  "reserve",
  "verifyPayment",
  "collect",
  "approveInstallment",
  "rejectInstallment",
  "cancel",
] as const;
type OtherTask = (typeof OTHER_TASKS)[number];

/** Something that can be done with an online order. */
export type OnlineOrderTask = OnlineOrderMove | OtherTask;

const RIGHT_TO_MOVE: Record<ForwardMove, "process" | "shipping"> = {
  accept: "process",
  prepare: "process",
  ship: "shipping",
  deliver: "shipping",
  pickUp: "shipping",
};

/** The tasks that both the order and the user's permissions allow: the next step, and all others. */
export function offeredTasks(
  { actions }: Pick<OnlineOrderDetail, "actions">,
  can: OnlineOrderPermissions,
): { next: OnlineOrderMove | null; others: OnlineOrderTask[] } {
  const moves: OnlineOrderMove[] = MOVES.filter((move) => actions[move] && can[RIGHT_TO_MOVE[move]]);
  // `filter` has made a new array, so putting the reissue in front leaves `MOVES` unchanged.
  if (actions.reissueInvoice && can.process) moves.unshift("reissue");
  // The choice is not simply the first move: of prepare, ship and pickUp it is ship, which leaves
  // prepare and pickUp among the others.
  const next = primaryMove(moves);
  // Rejecting an instalment request also cancels the order, so it takes both rights. For verifying
  // a payment, either of two rights is enough.
  const isOffered: Record<OtherTask, boolean | undefined> = {
    reserve: actions.reserveAgain && can.process,
    verifyPayment: actions.verifyPayment && (can.process || can.followups),
    collect: actions.courierCollection && can.recordPayments,
    approveInstallment: actions.approveInstallment && can.installments,
    rejectInstallment: actions.rejectInstallment && can.installments && can.cancel,
    cancel: actions.cancel && can.cancel,
  };
  return {
    next,
    others: [...moves.filter((move) => move !== next), ...OTHER_TASKS.filter((task) => isOffered[task])],
  };
}
