/*
 * Shares the same invoice twice in a signed-in session, then checks the file's name, its content
 * and the call to the share sheet.
 */
import { File } from "expo-file-system";
import { shareAsync } from "../../../../test/phone-modules";
import { startService } from "../../../../test/service";
import { shareInvoiceFile } from "./share-invoice-file";

test("an invoice is written into a file, also a second time, and offered to other apps", async () => {
  await startService().storeSession("owner");
  const invoice = { invoiceId: 7, formattedNumber: "۱۴۰۳/۷" };
  await shareInvoiceFile(invoice);
  // The second call meets the file left by the first, which `offerFile` must replace.
  const { uri } = await shareInvoiceFile(invoice);
  expect(decodeURI(uri)).toMatch(/\/factor-۱۴۰۳-۷\.pdf$/);
  expect(await new File(uri).text()).toMatch(/^%PDF-.*%%EOF\s*$/s);
  expect(shareAsync).toHaveBeenLastCalledWith(uri, expect.objectContaining({ mimeType: "application/pdf" }));
});
