import { useLocalSearchParams, useRouter } from "expo-router";
import FileX from "lucide-react-native/icons/file-x";
import { type ReactNode, useEffect, useRef, useState } from "react";
import { ScrollView, View } from "react-native";
import type { InvoiceRecord } from "@/domain/invoices/records";
import { EmptyState } from "@/ui/list/empty-state";
import { ErrorState } from "@/ui/list/error-state";
import { Toast } from "@/ui/toast";
import { useInvoice } from "../api";
import { InvoiceDetailsSkeleton } from "../details/invoice-details-skeleton";
import { EditorHeader } from "./editor-header";
import { InvoiceFormScreen } from "./invoice-form-screen";

const CANCELLED_TEXT = "فاکتور باطل‌شده ویرایش نمی‌شود؛ از روی آن یک کپی تازه بسازید.";
const ISSUED_TEXT = "فاکتور صادرشده ویرایش نمی‌شود؛ آن را باطل کنید و فاکتور تازه صادر کنید.";

export function EditInvoiceScreen() {
  const params = useLocalSearchParams<{ invoiceId: string }>();
  const invoiceId = Number.parseInt(params.invoiceId, 10) || null;
  return <EditInvoice key={invoiceId} invoiceId={invoiceId} />;
}

/**
 * Fills the form once, from a fresh copy of the invoice, and ignores later refetches. Otherwise, a refetch that returns
 * the invoice as issued would close the form with the warning that issued invoices cannot be edited, even if the user
 * has just issued the invoice from this form.
 */
function EditInvoice({ invoiceId }: { invoiceId: number | null }) {
  const query = useInvoice(invoiceId, { latest: true });
  const [invoice, setInvoice] = useState<InvoiceRecord>();
  if (!invoice && query.isSuccess && query.isFetchedAfterMount) setInvoice(query.data);

  if (invoice) return <EditLoadedInvoice invoice={invoice} />;
  return (
    <EditInvoiceLoading>
      {invoiceId === null ? (
        <EmptyState icon={FileX} title="فاکتور یافت نشد" message="نشانی این فاکتور درست نیست." />
      ) : query.isError && !query.isFetching ? (
        <ErrorState title="فاکتور باز نشد" error={query.error} onRetry={() => void query.refetch()} />
      ) : null}
    </EditInvoiceLoading>
  );
}

/** Shown instead of the form: a skeleton, or `children` that explain why the form cannot open. */
function EditInvoiceLoading({ children }: { children?: ReactNode }) {
  return (
    <View className="flex-1 bg-background">
      <EditorHeader title="ویرایش فاکتور" />
      <ScrollView>{children ?? <InvoiceDetailsSkeleton />}</ScrollView>
    </View>
  );
}

const EditLoadedInvoice = ({ invoice }: { invoice: InvoiceRecord }) =>
  invoice.status === "DRAFT" ? <InvoiceFormScreen invoice={invoice} /> : <NotEditable invoice={invoice} />;

function NotEditable({ invoice: { id, status } }: { invoice: InvoiceRecord }) {
  const router = useRouter();
  const isTold = useRef(false);
  useEffect(() => {
    if (isTold.current) return;
    isTold.current = true;
    Toast.show({ type: "warning", text1: status === "CANCELLED" ? CANCELLED_TEXT : ISSUED_TEXT });
    if (router.canGoBack()) router.back();
    else router.replace(`/invoice/${id}`);
  }, [router, id, status]);
  return <EditInvoiceLoading />;
}
