import { asRecord } from "@/core/errors";
import { withoutAbsent } from "@/domain/orders/read-fields";

export type Supplier = {
  /** The number by which older records refer to the supplier; null if it has none. */
  id: number | null;
  partyId: string;
  name: string;
  mobile: string | null;
  email: string | null;
  address: string | null;
  balance?: string | number;
  archivedAt: string | null;
  /** Only `false` marks a deactivated supplier. */
  isActive?: boolean;
};

export type SupplierPage = { items: Supplier[]; total: number };

const textOrNull = (value: unknown) => (typeof value === "string" ? value : null);

export function readSupplier(value: unknown): Supplier {
  const { id, partyId, name, mobile, email, address, balance, archivedAt, isActive } = asRecord(value) ?? {};
  if (typeof partyId !== "string" || typeof name !== "string") {
    throw new Error("اطلاعات تامین‌کننده معتبر نیست");
  }
  return withoutAbsent<Supplier>({
    id: typeof id === "number" ? id : null,
    partyId,
    name,
    mobile: textOrNull(mobile),
    email: textOrNull(email),
    address: textOrNull(address),
    balance: typeof balance === "string" || typeof balance === "number" ? balance : undefined,
    archivedAt: textOrNull(archivedAt) || null,
    isActive: typeof isActive === "boolean" ? isActive : undefined,
  });
}

export function readSupplierPage(payload: unknown): SupplierPage {
  const { items, total } = asRecord(payload) ?? {};
  if (!Array.isArray(items) || typeof total !== "number") {
    throw new Error("اطلاعات تامین‌کنندگان معتبر نیست");
  }
  return { items: items.map(readSupplier), total };
}
