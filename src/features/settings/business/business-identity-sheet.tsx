/*
 * Wraps the identity form in a sheet and shows a skeleton, a load failure or the fields, depending
 * on the query. `useIdentityForm` owns the data, the edits and the saving, and also receives
 * `isOpen` and `onClose`.
 */
import { AppSheet } from "@/ui/sheet/app-sheet";
import { LoadFailure } from "../kit/sheet-states";
import { IdentityFields } from "./identity-fields";
import { IdentitySkeleton } from "./identity-skeleton";
import { useIdentityForm } from "./use-identity-form";

type BusinessIdentitySheetProps = { isOpen: boolean; onClose: () => void };

/** Lets the user edit how the shop appears in the app, in the web panel, on invoices and in its online store. */
export function BusinessIdentitySheet({ isOpen, onClose }: BusinessIdentitySheetProps) {
  const identity = useIdentityForm(isOpen, onClose);
  const { query, isBusy, isChanged, save } = identity;
  // Saving needs loaded data, a change and no save in progress. The failure view depends on
  // missing data, not on the error, so a failed refetch does not take the fields away.
  return (
    <AppSheet
      isOpen={isOpen}
      onClose={onClose}
      title="اطلاعات فروشگاه"
      primaryLabel={isBusy ? "در حال ثبت" : "ثبت"}
      primaryAccessibilityLabel="ثبت اطلاعات فروشگاه"
      primaryDisabled={!query.data || !isChanged || isBusy}
      onPrimaryPress={save}
    >
      {query.isPending ? (
        <IdentitySkeleton />
      ) : !query.data ? (
        <LoadFailure
          message="اطلاعات فروشگاه دریافت نشد. اتصال اینترنت را بررسی کنید."
          isRetrying={query.isFetching}
          onRetry={() => void query.refetch()}
        />
      ) : (
        <IdentityFields identity={identity} />
      )}
    </AppSheet>
  );
}
