import { create } from "zustand";
import { persist } from "zustand/middleware";
import { clearOnSwitch, ownedStorage } from "@/core/session/belongings";
import { whenRestored } from "@/core/storage";

/** By failed run, the one that was ordered in its place: a batch goes on naming the failed one. */
const useMadeAgain = create<Record<number, number>>()(
  persist(() => ({}), { name: "studio-made-again", storage: ownedStorage("business") }),
);

clearOnSwitch("business", () => useMadeAgain.setState({}, true));

export const rememberMadeAgain = (failedId: number, runId: number) =>
  useMadeAgain.setState({ [failedId]: runId });

/** The run to open for a picture. Opened once more, a failed one would be ordered and paid once more. */
export async function latestRunOf(runId: number): Promise<number> {
  await whenRestored(useMadeAgain);
  const next = useMadeAgain.getState()[runId];
  return next === undefined ? runId : latestRunOf(next);
}
