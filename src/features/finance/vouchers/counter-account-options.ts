import type { ChartNode } from "@/domain/accounting/records";

/** An account from the chart of accounts that a voucher without a party can be booked against. */
export interface CounterAccountOption {
  id: string;
  code: string;
  name: string;
  parentName: string | null;
}

/** Returns the accounts that a voucher without a party can be booked against, in the order of the chart. */
export function counterAccountOptions(
  nodes: readonly ChartNode[],
  parentName: string | null = null,
): CounterAccountOption[] {
  return nodes.flatMap((node) => {
    const { id, code, name, children = [] } = node;
    return [
      ...(takesVouchers(node) ? [{ id, code, name, parentName }] : []),
      ...counterAccountOptions(children, name),
    ];
  });
}

/** Excludes accounts that require a detail account, because a voucher does not name one. */
const takesVouchers = ({ level, isPostable, isActive, detailPolicy, detail2Policy }: ChartNode) =>
  level === "SUBSIDIARY" &&
  isPostable &&
  isActive &&
  detailPolicy !== "REQUIRED" &&
  detail2Policy !== "REQUIRED";
