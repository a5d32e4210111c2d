import AsyncStorage from "@react-native-async-storage/async-storage";
import { generateUuidV4 } from "@/domain/uuid";

/**
 * The key under which a package is bought. It is kept before the request leaves, so that every further try, also after
 * a restart, means the same purchase.
 */
export async function checkoutKey(businessId: string, userId: number, segments: number) {
  const storageKey = `sms-credit-checkout:${businessId}:${userId}:${segments}`;
  const kept = await AsyncStorage.getItem(storageKey);
  if (kept) return { key: kept, storageKey };
  const key = generateUuidV4();
  await AsyncStorage.setItem(storageKey, key);
  return { key, storageKey };
}
