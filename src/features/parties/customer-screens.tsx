/*
 * Provides the screens for creating and editing a customer, both built on the same form. The edit
 * screen takes the id from the route, loads the customer, and opens the form once there is a
 * record to fill it with. Below the fields it adds account cards and the actions that change the
 * customer's standing, chosen by the latest record and the user's permissions.
 */
import { useLocalSearchParams } from "expo-router";
import { View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import { type Customer, useCreateCustomer, useCustomer, useUpdateCustomer } from "@/records/customers/api";
import { customerName } from "@/records/customers/customer-row";
import { EMPTY_CUSTOMER } from "@/records/customers/quick-customer";
import { RecordToEdit } from "@/ui/form/record-to-edit";
import { CustomerCreditCard, CustomerInstallmentsCard } from "./customer-account-cards";
import { CustomerForm } from "./customer-form";
import { CustomerArchivedCard, CustomerInactiveCard, DeactivateCustomer } from "./customer-standing-cards";

export function CreateCustomer() {
  const { mutateAsync } = useCreateCustomer();
  return <CustomerForm onSave={mutateAsync} />;
}

export function EditCustomer() {
  const { customerId } = useLocalSearchParams<{ customerId?: string }>();
  // A missing route parameter becomes "", which parses to NaN, so the hook is still called on
  // every render with a number type.
  const query = useCustomer(Number.parseInt(customerId ?? "", 10), { latest: true });
  const update = useUpdateCustomer();
  const { unknown, can } = usePermissions();
  // While permissions are unknown, editing is allowed in the interface; the form locks only once
  // they are known and lack the edit right.
  const mayEdit = unknown || can("customers.edit");
  return (
    <RecordToEdit
      query={query}
      title="ویرایش مشتری"
      closeLabel="بستن فرم"
      failedTitle="خطا در بارگذاری مشتری"
    >
      {(filled) => {
        // The fields keep the record they were filled with, while archiving and the cards follow
        // newer data. Archiving the customer therefore locks an open form without replacing what
        // the user typed.
        const latest = query.data ?? filled;
        return (
          <CustomerForm
            initialData={filled}
            readOnly={Boolean(latest.archivedAt) || !mayEdit}
            readOnlyNote={mayEdit ? undefined : "دسترسی ویرایش مشتری ندارید؛ اطلاعات فقط نمایش داده می‌شود."}
            // `typed` lacks the empty fields. Send them as "", otherwise the service would keep their old values.
            onSave={(typed) => update.mutateAsync({ filled, ...EMPTY_CUSTOMER, ...typed })}
            extraContent={<Account customer={latest} />}
          />
        );
      }}
    </RecordToEdit>
  );
}

/**
 * Archived takes precedence over inactive, so at most one of the two notices appears. The
 * deactivate button is left for customers who are neither. `isActive` is compared with false, so a
 * record without a value counts as active.
 */
function Account({ customer }: { customer: Customer }) {
  const { id, isActive, archivedAt } = customer;
  const { unknown, can } = usePermissions();
  return (
    <View className="gap-3">
      {archivedAt ? <CustomerArchivedCard customerId={id} /> : null}
      {!archivedAt && isActive === false ? <CustomerInactiveCard customerId={id} /> : null}
      {unknown || can("orders.view") ? <CustomerCreditCard customerId={id} /> : null}
      <CustomerInstallmentsCard customerId={id} />
      {!archivedAt && isActive !== false ? (
        <DeactivateCustomer customerId={id} name={customerName(customer) || "بدون نام"} />
      ) : null}
    </View>
  );
}
