import type { SavedPdf } from "./share-pdf";

/** Downloads the PDF, since not every browser can share files. */
export async function sharePdf(bytes: Uint8Array<ArrayBuffer>, filename: string): Promise<SavedPdf> {
  const uri = URL.createObjectURL(new Blob([bytes], { type: "application/pdf" }));
  const link = document.createElement("a");
  link.href = uri;
  link.download = filename;
  link.click();
  return { uri, shared: false };
}
