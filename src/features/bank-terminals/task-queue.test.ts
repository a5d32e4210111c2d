/*
 * Checks that a terminal's queue survives the end of one job while another is still waiting or
 * running.
 */
import { keyedTaskQueue } from "./task-queue";

test("jobs for one terminal never overlap, also when one comes after another has ended", async () => {
  const inTurn = keyedTaskQueue();
  const running: string[] = [];
  const ends = new Map<string, () => void>();
  const start = (name: string, terminal = "counter") =>
    inTurn(terminal, async () => {
      running.push(name);
      await new Promise<void>((end) => ends.set(name, end));
      running.splice(running.indexOf(name), 1);
    });
  const settled = () => new Promise((done) => setTimeout(done));

  const first = start("first");
  void start("second");
  await settled();
  ends.get("first")?.();
  await first;
  await settled();
  // `second` is still running. If the end of `first` had removed the queue, `third` would start
  // now and appear in `running`.
  void start("third");
  void start("elsewhere", "storeroom");
  await settled();
  expect(running).toEqual(["second", "elsewhere"]);
});
