import { asRecord } from "@/core/errors";

/** Saving a product takes several requests; one that the server refuses, under whatever status, stops the rest. */
export function assertProductSaveSuccess(body: unknown): void {
  const reply = asRecord(body);
  if (reply?.success !== false) return;
  const { message } = reply;
  throw new Error(
    typeof message === "string" && message ? message : "ذخیره محصول انجام نشد. دوباره تلاش کنید.",
  );
}
