import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { record, rows } from "@/core/http/shape";
import { useRecord } from "../../core/reads";
import { treasuryKeys } from "../keys";

/** An unused leaf (blank cheque) of a cheque book. */
export interface ChequeLeafOption {
  id: string;
  number: string;
  bookId: string;
}

interface ChequeBook {
  id: string;
  leaves?: { id: string; number: string; status: string }[];
}

/** Leaf 9 comes before leaf 10. */
const byNumber = new Intl.Collator("en", { numeric: true });

export async function listUnusedChequeLeaves(bankAccountId: string): Promise<ChequeLeafOption[]> {
  const query = { bankAccountId, includeLeaves: "true", leafStatus: "UNUSED" };
  const result = await api.v0.treasury["cheque-books"].get({ query });
  const { payload } = readReply(
    result,
    "خطا در دریافت دسته‌چک‌ها",
    record<{ items: ChequeBook[] }>({ items: rows() }),
  );
  return payload.items
    .flatMap(({ id: bookId, leaves = [] }) =>
      leaves
        .filter((leaf) => leaf.status === "UNUSED")
        .map((leaf) => ({ id: leaf.id, number: leaf.number, bookId })),
    )
    .sort((a, b) => byNumber.compare(a.number, b.number));
}

export const useUnusedChequeLeaves = (bankAccountId: string | null | undefined) =>
  useRecord(bankAccountId, treasuryKeys.chequeLeaves, listUnusedChequeLeaves, { staleTime: 30_000 });
