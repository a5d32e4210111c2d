import AsyncStorage from "@react-native-async-storage/async-storage";
import { generateUuidV4 } from "@/domain/uuid";

/**
 * Returns the idempotency key for buying a package. It is stored before the request is sent, so that every retry, even
 * after a restart of the app, counts as the same purchase.
 */
export async function checkoutKey(businessId: string, userId: number, segments: number) {
  const storageKey = `sms-credit-checkout:${businessId}:${userId}:${segments}`;
  const kept = await AsyncStorage.getItem(storageKey);
  if (kept) return { key: kept, storageKey };
  const key = generateUuidV4();
  await AsyncStorage.setItem(storageKey, key);
  return { key, storageKey };
}
