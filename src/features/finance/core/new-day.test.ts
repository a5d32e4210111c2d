/*
 * Plays through midnight in Tehran with two mounted queries, the dashboard of today and the
 * cheques due this week. The clock is set to late evening, both queries load, then the clock moves
 * on and a visibility event lets the hooks notice the new day.
 */
import { act, waitFor } from "@testing-library/react";
import { todayIso } from "@/domain/dates/jalali";
import { mountHook } from "../../../../test/mount-hook";
import { startService } from "../../../../test/service";
import { useCheques } from "../treasury/cheques/api";
import { useFinanceDashboard } from "./dashboard-api";
import { useRenewEachDay } from "./use-renew-each-day";

const MINUTE = 60_000;

beforeEach(() => {
  const lateEvening = Date.parse(`${todayIso()}T23:59:00+03:30`);
  // These functions stay real so that `waitFor` and the requests can proceed while the date is
  // under the test's control.
  jest.useFakeTimers({ now: lateEvening, doNotFake: ["queueMicrotask", "setTimeout", "setInterval"] });
});
afterEach(() => {
  jest.useRealTimers();
});

test("after midnight in Tehran today's figures are those of the new day, and cheques are a day nearer", async () => {
  const app = startService();
  await app.signIn("owner");
  const screen = mountHook(() => {
    const shown = { today: useFinanceDashboard("today"), cheques: useCheques("due_week").cheques };
    useRenewEachDay();
    return shown;
  });
  await waitFor(() => expect(screen.current.cheques.length).toBeGreaterThan(0));
  await waitFor(() => expect(screen.current.today.isSuccess).toBe(true));
  const [{ daysToDue }] = screen.current.cheques;

  app.service.next("/v0/reports/finance/dashboard", { refuse: { status: 403, message: "بسته است" } });
  // From 23:59 this leads to 00:01 of the next day.
  jest.setSystemTime(Date.now() + 2 * MINUTE);
  act(() => void document.dispatchEvent(new Event("visibilitychange")));
  // The same cheque is one day nearer, which shows that the list follows the new day.
  await waitFor(() => expect(screen.current.cheques[0].daysToDue).toBe(daysToDue - 1));
  // If today's figures cannot be loaded, yesterday's are not shown instead.
  await waitFor(() => expect(screen.current.today).toMatchObject({ isError: true, data: undefined }));
});
