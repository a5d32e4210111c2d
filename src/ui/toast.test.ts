/*
 * Checks which texts a toast shows for a request: error and warning texts are sanitised, others
 * pass unchanged.
 */
import { GENERIC_ERROR_MESSAGE, NETWORK_ERROR_MESSAGE } from "@/core/errors";
import { type ToastRequest, toastTexts } from "./toast";

const PERSIAN = "موجودی کافی نیست.";

// An unfit first text gives way to the second, as with "Bad Request"; without any fit text, the
// general message appears.
test.each<[ToastRequest, ReturnType<typeof toastTexts>]>([
  ["ذخیره شد", { title: "ذخیره شد" }],
  [{ type: "success", text1: "Saved" }, { title: "Saved" }],
  [
    { type: "error", text1: "خطا", text2: NETWORK_ERROR_MESSAGE },
    { title: "خطا", description: NETWORK_ERROR_MESSAGE },
  ],
  [{ type: "error", text1: "Internal Server Error" }, { title: GENERIC_ERROR_MESSAGE }],
  [{ type: "error", text1: "Bad Request", text2: PERSIAN }, { title: PERSIAN }],
  [{ type: "error", text1: "خطا", text2: "SQLSTATE 23505" }, { title: "خطا" }],
  [{ type: "warning", text2: PERSIAN }, { description: PERSIAN }],
  [{ type: "error", text1: PERSIAN, text2: PERSIAN }, { title: PERSIAN }],
  [{ type: "error" }, { title: GENERIC_ERROR_MESSAGE }],
])("a toast of %p says %p", (request, texts) => {
  // toEqual ignores keys that are undefined, such as a missing description.
  expect(toastTexts(request)).toEqual(texts);
});
