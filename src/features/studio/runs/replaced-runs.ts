import { create } from "zustand";
import { persist } from "zustand/middleware";
import { clearOnSwitch, ownedStorage } from "@/core/session/belongings";
import { whenRestored } from "@/core/storage";

/** Maps the id of a failed run to the id of its replacement, because a batch keeps listing the failed run. */
const useReplacedRuns = create<Record<number, number>>()(
  persist(() => ({}), { name: "studio-made-again", storage: ownedStorage("business") }),
);

clearOnSwitch("business", () => useReplacedRuns.setState({}, true));

export const rememberReplacement = (failedId: number, runId: number) =>
  useReplacedRuns.setState({ [failedId]: runId });

/**
 * Returns the id of the run to open: the latest replacement, or `runId` if there is none. If the failed run were opened
 * again, the user could order and pay for the same picture twice.
 */
export async function latestRunOf(runId: number): Promise<number> {
  await whenRestored(useReplacedRuns);
  const next = useReplacedRuns.getState()[runId];
  return next === undefined ? runId : latestRunOf(next);
}
