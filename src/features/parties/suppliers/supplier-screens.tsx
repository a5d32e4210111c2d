import { useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { usePermissions } from "@/core/access/permission-checks";
import { getUserFacingErrorMessage } from "@/core/errors";
import { useBusinessId } from "@/core/session/business-store";
import {
  useCreateSupplier,
  useDeleteSupplier,
  useRestoreSupplier,
  useSetSupplierActive,
  useSupplier,
  useUpdateSupplier,
} from "@/records/suppliers/api";
import {
  getSupplierFormValues,
  newSupplierOf,
  normalizeSupplierFormValues,
} from "@/records/suppliers/form-values";
import type { Supplier } from "@/records/suppliers/supplier";
import { useListRefresh } from "@/ui/list/list-states";
import { SupplierForm } from "./supplier-form";
import { SupplierFormStatus } from "./supplier-form-status";

export function CreateSupplier() {
  const businessId = useBusinessId();
  const create = useCreateSupplier();
  if (!businessId) {
    return (
      <SupplierFormStatus
        title="تامین‌کننده جدید"
        error="برای ثبت تامین‌کننده، ابتدا کسب‌وکار را انتخاب کنید."
      />
    );
  }
  return <SupplierForm key={businessId} onSave={(values) => create.mutateAsync(newSupplierOf(values))} />;
}

/** Matches a party id, or the number by which older records refer to a supplier. */
const SUPPLIER_ID = /^(\d{1,15}|c[a-z0-9]{8,40})$/i;

export function EditSupplier() {
  const businessId = useBusinessId();
  const { supplierId = "" } = useLocalSearchParams<{ supplierId?: string }>();
  if (!businessId) {
    return <SupplierFormStatus error="برای ویرایش تامین‌کننده، ابتدا کسب‌وکار را انتخاب کنید." />;
  }
  if (!SUPPLIER_ID.test(supplierId)) {
    return <SupplierFormStatus error="شناسه تامین‌کننده معتبر نیست." />;
  }
  return <SupplierToEdit key={`${businessId} ${supplierId}`} supplierId={supplierId} />;
}

/**
 * Fills the form with fresh data. Keeps a copy of the supplier in React state, because a deletion removes the supplier
 * from the cache before the form closes.
 */
function SupplierToEdit({ supplierId }: { supplierId: string }) {
  const [filled, setFilled] = useState<Supplier>();
  const [latest, setLatest] = useState<Supplier>();
  // The screen may have been opened with an older record's number. Switch to the party id as soon as it is known,
  // because mutations update the cache only under that id.
  const query = useSupplier(filled?.partyId ?? supplierId, { latest: true });
  const { isRefreshing: isRetrying, refresh: retry } = useListRefresh(query.refetch);
  const fresh =
    query.isSuccess && query.isFetchedAfterMount && !query.isPlaceholderData ? query.data : undefined;
  if (fresh && fresh !== latest) {
    setLatest(fresh);
    if (!filled) setFilled(fresh);
  }

  if (filled && latest) return <EditForm filled={filled} latest={latest} />;
  return (
    <SupplierFormStatus
      loading={query.isFetching && !isRetrying}
      retrying={isRetrying}
      error={getUserFacingErrorMessage(query.error, "اطلاعات تامین‌کننده در دسترس نیست.")}
      onRetry={retry}
    />
  );
}

function EditForm({ filled, latest }: { filled: Supplier; latest: Supplier }) {
  const { partyId } = filled;
  // Normalize the original values like the typed ones. Otherwise a mobile number saved with hyphens, for example, would
  // look like a change by the user.
  const [before] = useState({ ...filled, ...normalizeSupplierFormValues(getSupplierFormValues(filled)) });
  const { unknown, can } = usePermissions();
  const editable = unknown || can("suppliers.edit");
  const update = useUpdateSupplier();
  const remove = useDeleteSupplier();
  const restore = useRestoreSupplier();
  const setActive = useSetSupplierActive();
  return (
    <SupplierForm
      initialData={filled}
      archived={Boolean(latest.archivedAt)}
      inactive={latest.isActive === false}
      editable={editable}
      onSave={(typed) => update.mutateAsync({ filled: before, ...typed })}
      onDelete={unknown || can("suppliers.delete") ? () => remove.mutateAsync(partyId) : undefined}
      onRestore={editable ? () => restore.mutateAsync(partyId) : undefined}
      onSetActive={editable ? (active) => setActive.mutateAsync({ partyId, active }) : undefined}
    />
  );
}
