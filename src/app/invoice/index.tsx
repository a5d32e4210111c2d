/*
 * Shows the invoice form without passing on the props of the route.
 */
import { InvoiceFormScreen } from "@/features/invoices/editor/invoice-form-screen";

export default function NewInvoiceScreen() {
  return <InvoiceFormScreen />;
}
