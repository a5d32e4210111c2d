/*
 * Builds the branches and points of sale that a shop starts with, depending on whether its
 * business is filled with sample records. Points of sale refer to branches by id, so both lists
 * have to be cut together.
 */
import type { Place } from "../shop";

export const MAIN_BRANCH = 1;
export const SECOND_BRANCH = 2;

export interface BranchRecord {
  id: number;
  name: string;
  address: string | null;
  businessId: string;
  /**
   * Null for the main branch, which has no branch above it.
   */
  parentId: number | null;
  storageLocationMode: "OFF" | "ADDRESS" | "QUANTITY";
}

export interface PointOfSale {
  id: number;
  name: string;
  branchId: number;
  type: "WEBSITE" | "IN_PERSON";
  active: boolean;
  businessId: string;
}

/** Every shop has a main branch. Shops with sample records have a second one. */
export function sampleBranches({ business }: Place) {
  const businessId = business.id;
  const first: BranchRecord = {
    id: MAIN_BRANCH,
    name: business.filled === "empty" ? "شعبه اصلی" : "شعبه پیروزی",
    address: business.filled === "empty" ? null : "تهران، خیابان پیروزی، نبش کوچه چهارم، پلاک ۱۲",
    businessId,
    parentId: null,
    storageLocationMode: business.filled === "empty" ? "OFF" : "ADDRESS",
  };
  // Takes over the fields of the main branch, so a field added there also applies here unless it
  // is overridden.
  const second: BranchRecord = {
    ...first,
    id: SECOND_BRANCH,
    name: "شعبه نارمک",
    address: "تهران، نارمک، میدان ۴۶، پلاک ۳",
    parentId: MAIN_BRANCH,
    storageLocationMode: "OFF",
  };
  const pointsOfSale: PointOfSale[] = [
    { id: 1, name: "صندوق", branchId: MAIN_BRANCH, type: "IN_PERSON", active: true, businessId },
    { id: 2, name: "سایت", branchId: MAIN_BRANCH, type: "WEBSITE", active: true, businessId },
    { id: 3, name: "صندوق نارمک", branchId: SECOND_BRANCH, type: "IN_PERSON", active: true, businessId },
  ];
  // An empty shop has no second branch, so the third point of sale, which belongs to it, is left
  // out. The order of `pointsOfSale` therefore matters.
  return business.filled === "empty"
    ? { branches: [first], pointsOfSale: pointsOfSale.slice(0, 2) }
    : { branches: [first, second], pointsOfSale };
}
