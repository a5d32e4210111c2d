/*
 * Reads the invoice id from the route and chooses between the loaded invoice, an error with a
 * retry, and a skeleton. The header stays in place in the last two cases, without its action
 * buttons.
 */
import { useLocalSearchParams } from "expo-router";
import { ScrollView, View } from "react-native";
import { ErrorState } from "@/ui/list/error-state";
import { useInvoice } from "../api";
import { InvoiceDetailsSkeleton } from "./invoice-details-skeleton";
import { InvoiceHeader } from "./invoice-header";
import { LoadedInvoice } from "./loaded-invoice";

export function InvoiceDetailsScreen() {
  const params = useLocalSearchParams<{ invoiceId: string }>();
  const invoiceId = Number.parseInt(params.invoiceId, 10);
  // The key remounts everything below when the id changes, so no open sheet or picture carries
  // over.
  return <InvoiceDetails key={invoiceId} invoiceId={invoiceId} />;
}

function InvoiceDetails({ invoiceId }: { invoiceId: number }) {
  // A missing or non-numeric parameter parses to NaN, and NaN > 0 is false, so it counts as
  // unknown like 0 does.
  const isKnownId = invoiceId > 0;
  const invoice = useInvoice(isKnownId ? invoiceId : null);
  const reload = async () => void (await invoice.refetch());
  // Checked before the error, so a failed reload does not replace an invoice that is still held.
  if (invoice.data) return <LoadedInvoice invoice={invoice.data} reload={reload} />;
  return (
    <View className="flex-1 bg-background">
      <InvoiceHeader />
      <ScrollView>
        {invoice.isError || !isKnownId ? (
          <ErrorState title="فاکتور باز نشد" error={invoice.error ?? "فاکتور یافت نشد"} onRetry={reload} />
        ) : (
          <InvoiceDetailsSkeleton />
        )}
      </ScrollView>
    </View>
  );
}
