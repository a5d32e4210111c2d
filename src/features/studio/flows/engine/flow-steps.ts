/** Where the user is in a flow. */
export type FlowPlace = {
  index: number;
  /** The furthest step that the user has reached. The stepper does not jump beyond it. */
  furthest: number;
  direction: "forward" | "backward";
};

export type FlowMove = { to: number; last: number } | "restart";

export const firstPlace = (index: number): FlowPlace => ({ index, furthest: index, direction: "forward" });

export function moveTo(place: FlowPlace, move: FlowMove): FlowPlace {
  if (move === "restart") return { index: 0, furthest: 0, direction: "backward" };
  const { to, last } = move;
  if (to === place.index || to < 0 || to > last) return place;
  return {
    index: to,
    furthest: Math.max(place.furthest, to),
    direction: to > place.index ? "forward" : "backward",
  };
}

type Visit = {
  place: FlowPlace;
  last: number;
  isBlocked: (index: number) => boolean;
  /** Whether there is a run with exactly the current choices. */
  isBuilt: boolean;
};

/** Returns whether the user may jump to a step by tapping it in the stepper. */
export function canVisit(target: number, { place, last, isBlocked, isBuilt }: Visit): boolean {
  if (target < 0 || target > last || target === place.index) return false;
  if (target < place.index) return true;
  if (target > place.furthest) return false;
  for (let index = place.index; index < target; index += 1) if (isBlocked(index)) return false;
  return target < last || isBuilt;
}
