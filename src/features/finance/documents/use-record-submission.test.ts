/*
 * Runs the voucher form, its request and `useRecordSubmission` together against the local service,
 * to check what happens when a reply gets lost. The first submit fails on the screen, and the
 * second must succeed without adding another voucher. Unmounting must then mark the lists as
 * outdated, because an attempt has failed.
 */
import { act, renderHook, waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { booksOf } from "../../../../local-service/finance/records";
import { InApp } from "../../../../test/mount-hook";
import { startService } from "../../../../test/service";
import { financeKeys } from "../core/keys";
import { useRecordVoucherRequest } from "../treasury/record/api";
import { useVoucherForm } from "../vouchers/use-voucher-form";
import { useRecordSubmission } from "./use-record-submission";

let app: ReturnType<typeof startService>;

beforeEach(async () => {
  // The query client is shared by the whole module, so data cached by an earlier test would
  // remain.
  queryClient.clear();
  app = startService();
  await app.signIn("owner");
  // No `ToastManager` is mounted here, so every toast logs a warning.
  jest.spyOn(console, "warn").mockImplementation(() => {});
});

test("after a lost reply nothing is recorded twice, and whoever gives up finds it in the lists", async () => {
  const leave = jest.fn();
  const { result: screen, unmount } = renderHook(
    () => {
      const recording = useRecordVoucherRequest();
      const form = useVoucherForm(
        { direction: "RECEIPT", method: "CASH", partyId: null },
        recording.renewAttempt,
      );
      const submission = useRecordSubmission({
        values: form.values,
        build: form.build,
        record: recording.mutateAsync,
        successTitle: "",
        failedText: "",
        leave,
      });
      return { form, submission };
    },
    { wrapper: InApp },
  );
  // This is the service's own array, so its length can be compared before and after the submits.
  const { vouchers } = booksOf(app.service.at("naroon"));
  const before = vouchers.length;
  // The form must have its account first, or `build` would return errors and nothing would be
  // sent.
  await waitFor(() => expect(screen.current.form.account).toBeDefined());
  act(() => screen.current.form.change({ partyless: true, counterChoice: "OWNER_CAPITAL", amount: 500 }));

  app.service.next("/v0/treasury/vouchers/record", { lost: true });
  act(() => screen.current.submission.submit());
  await waitFor(() => expect(screen.current.submission.banner).toBeTruthy());
  // The tapped chips were already selected, and the day is changed back. So the input is the same as before, and the
  // second `submit` is a retry.
  act(() => screen.current.form.change({ method: "CASH", daysAgo: 0 }));
  act(() => screen.current.form.change({ daysAgo: 1 }));
  act(() => screen.current.form.change({ daysAgo: 0 }));
  // This gets through because the failure has reset `isSent`; after a success, `submit` would
  // return at once.
  act(() => screen.current.submission.submit());
  await waitFor(() => expect(leave).toHaveBeenCalled());
  expect(vouchers).toHaveLength(before + 1);

  const list = financeKeys.area("documents", "list");
  // Only a query that is in the cache can be marked as invalidated, so an empty list is put there
  // before unmounting.
  queryClient.setQueryData(list, []);
  unmount();
  expect(queryClient.getQueryState(list)?.isInvalidated).toBe(true);
});
