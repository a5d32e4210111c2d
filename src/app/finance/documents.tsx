export { DocumentsScreen as default } from "@/features/finance/documents/list/documents-screen";
