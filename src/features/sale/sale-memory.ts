import AsyncStorage from "@react-native-async-storage/async-storage";

// What the app stores on the phone about a business's earlier sales.

type BusinessId = string | null | undefined;

const lastBranchKeyFor = (businessId: BusinessId) => `mobile-order-last-branch:${businessId ?? "default"}`;
const firstSaleKeyFor = (businessId: BusinessId) => `sell-first-sale-done:${businessId ?? "default"}`;

/** Returns the branch id stored by `rememberLastBranch`, null if there is none, or 0 after `forgetLastBranch`. */
export async function readLastBranch(businessId: BusinessId): Promise<number | null> {
  const text = await AsyncStorage.getItem(lastBranchKeyFor(businessId));
  return text ? Number(text) : null;
}

/** Stores the branch to preselect for the next sale. Does not wait or report errors, as this is only a convenience. */
export function rememberLastBranch(businessId: BusinessId, branchId: number): void {
  if (branchId > 0) AsyncStorage.setItem(lastBranchKeyFor(businessId), String(branchId)).catch(() => {});
}

/** Makes the app ask for the branch until the next sale is recorded, unless the business has only one branch. */
export function forgetLastBranch(businessId: BusinessId): void {
  AsyncStorage.setItem(lastBranchKeyFor(businessId), "0").catch(() => {});
}

/** Whether this is the business's first sale on this phone; true only once. */
export async function takeFirstSale(businessId: BusinessId): Promise<boolean> {
  const key = firstSaleKeyFor(businessId);
  try {
    if (await AsyncStorage.getItem(key)) return false;
    await AsyncStorage.setItem(key, "1");
    return true;
  } catch {
    return false;
  }
}
