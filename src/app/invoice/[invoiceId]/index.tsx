export { InvoiceDetailsScreen as default } from "@/features/invoices/details/invoice-details-screen";
