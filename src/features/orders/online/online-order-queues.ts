import type { OnlineOrderFilters, OnlineOrderSummary } from "./api";

type Queue = {
  key: string;
  label: string;
  /** Which count of the summary to show next to the label. */
  count?: keyof OnlineOrderSummary;
  filters: OnlineOrderFilters;
};

/** The filters above the list of online orders: all orders, or only those that need a certain kind of work. */
export const ONLINE_ORDER_QUEUES: readonly Queue[] = [
  { key: "all", label: "همه", filters: {} },
  {
    key: "accept",
    label: "در انتظار پذیرش",
    count: "toAccept",
    filters: { statuses: ["PLACED"], payment: "NO_INSTALLMENT" },
  },
  {
    key: "ship",
    label: "آمادهٔ ارسال",
    count: "toShip",
    filters: { statuses: ["ACCEPTED", "INVOICED"], fulfilment: ["NONE", "PREPARING"] },
  },
  {
    key: "proofs",
    label: "رسید در انتظار بررسی",
    count: "pendingProofs",
    filters: { payment: "PROOF_PENDING" },
  },
  {
    key: "installments",
    label: "درخواست اقساطی",
    count: "installmentRequests",
    filters: { statuses: ["PLACED", "ACCEPTED"], payment: "INSTALLMENT" },
  },
];
