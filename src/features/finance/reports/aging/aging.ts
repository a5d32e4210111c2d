import { AGING_BUCKET_CODES, type AgingBucketCode } from "@/domain/accounting/codes";
import { parseMoney } from "@/domain/accounting/money-values";
import type { AgingAmounts, AgingReport, AgingRow } from "@/domain/accounting/report-records";

export const AGING_BUCKETS = AGING_BUCKET_CODES;

/** Used if the report has no title for a bucket. */
export const AGING_BUCKET_SHORT_LABELS: Readonly<Record<AgingBucketCode, string>> = {
  CURRENT: "جاری",
  D1_30: "۱–۳۰ روز",
  D31_60: "۳۱–۶۰ روز",
  D61_90: "۶۱–۹۰ روز",
  D90_PLUS: "+۹۰ روز",
};

export interface AgingBucket {
  key: AgingBucketCode;
  label: string;
  amount: number;
  /** Fraction of all buckets together, from 0 to 1. */
  share: number;
}

export function isAgingBucket(value: unknown): value is AgingBucketCode {
  return AGING_BUCKETS.some((bucket) => bucket === value);
}

/** Returns all five buckets, including the empty ones. */
export function agingBuckets(
  totals: AgingAmounts | null | undefined,
  columns: AgingReport["columns"] = [],
): AgingBucket[] {
  const buckets = AGING_BUCKETS.map((key) => ({
    key,
    label: columns.find((column) => column.key === key)?.title ?? AGING_BUCKET_SHORT_LABELS[key],
    amount: Math.max(0, parseMoney(totals?.[key] ?? 0)),
  }));
  const sum = buckets.reduce((total, { amount }) => total + amount, 0);
  return buckets.map((bucket) => ({ ...bucket, share: sum && bucket.amount / sum }));
}

/** Returns the parties with an open amount in this bucket, the largest amount first. */
export function partiesInBucket(
  rows: readonly AgingRow[],
  bucket: AgingBucketCode,
): (AgingRow & { bucketAmount: number })[] {
  return rows
    .map((row) => ({ ...row, bucketAmount: parseMoney(row[bucket] ?? 0) }))
    .filter(({ bucketAmount }) => bucketAmount > 0)
    .sort((a, b) => b.bucketAmount - a.bucketAmount);
}
