/*
 * Requests vouchers and expenses side by side and merges them into one cached feed. A list that
 * the user may not see is replaced by an empty one, and with neither permission the query does not
 * run.
 */
import { useQuery } from "@tanstack/react-query";
import { usePermissions } from "@/core/access/permission-checks";
import { financeKeys } from "../../core/keys";
import { listExpenses } from "../../core/requests/expenses";
import { listVouchers } from "../../core/requests/vouchers";
import { mergeActivity } from "./recent-activity";

const NOTHING = Promise.resolve({ items: [] });

/** Loads the newest vouchers and expenses in one list, without those that the user has no permission to see. */
export function useRecentActivity(limit = 30, { enabled = true }: { enabled?: boolean } = {}) {
  const { can, unknown } = usePermissions();
  const seesVouchers = unknown || can("treasury.view");
  const seesExpenses = unknown || can("expenses.view");
  // The permissions are part of the key, so a feed loaded without expenses is not reused once the
  // user may see them.
  return useQuery({
    queryKey: [...financeKeys.activity(limit), seesVouchers, seesExpenses],
    queryFn: async () => {
      // If either request fails, the whole query fails; half a feed is not shown as complete.
      const [vouchers, expenses] = await Promise.all([
        seesVouchers ? listVouchers({ limit }) : NOTHING,
        seesExpenses ? listExpenses({ limit }) : NOTHING,
      ]);
      return mergeActivity(vouchers.items, expenses.items, limit);
    },
    enabled: enabled && (seesVouchers || seesExpenses),
    staleTime: 30_000,
  });
}
