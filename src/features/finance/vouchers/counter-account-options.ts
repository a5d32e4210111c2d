import type { ChartNode } from "@/domain/accounting/records";

/** An account of the chart that a voucher without a party can be booked against. */
export interface CounterAccountOption {
  id: string;
  code: string;
  name: string;
  parentName: string | null;
}

/** In the order of the chart. */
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

/** A voucher names no detail account, so those that demand one are left out. */
const takesVouchers = ({ level, isPostable, isActive, detailPolicy, detail2Policy }: ChartNode) =>
  level === "SUBSIDIARY" &&
  isPostable &&
  isActive &&
  detailPolicy !== "REQUIRED" &&
  detail2Policy !== "REQUIRED";
