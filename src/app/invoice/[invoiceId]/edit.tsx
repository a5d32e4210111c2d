export { EditInvoiceScreen as default } from "@/features/invoices/editor/edit-invoice-screen";
