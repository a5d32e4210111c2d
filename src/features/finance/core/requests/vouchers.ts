/*
 * Reads one page of receipts and payments, turning the filters into a query and each item into a
 * voucher with `readOneVoucher`.
 */
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { readPage } from "../paging";
import { type DocumentFilters, documentsQuery } from "../query";
import { readOneVoucher } from "../readers";

export async function listVouchers(filters: DocumentFilters) {
  const result = await api.v0.treasury.vouchers.get({ query: documentsQuery(filters) });
  return readReply(result, "خطا در دریافت دریافت‌ها و پرداخت‌ها", readPage(readOneVoucher)).payload;
}
