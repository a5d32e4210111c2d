import { composeMessageContent } from "./message-content";

const barcodes = ["123", "456"];
const LINE = "بارکدهای اسکن‌شده: 123، 456";

test.each([
  ["  سلام ", {}, "سلام"],
  ["سلام", { barcodes }, `سلام\n\n${LINE}`],
  ["", { attachmentCount: 2 }, "لطفاً فایل‌های ضمیمه را بررسی کن."],
  [" ", { barcodes, attachmentCount: 2 }, `لطفاً این بارکدها را بررسی کن.\n\n${LINE}`],
  ["", {}, ""],
])("%j with %j", (text, options, content) => {
  expect(composeMessageContent(text, options)).toBe(content);
});
