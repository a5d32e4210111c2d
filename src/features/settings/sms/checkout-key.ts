import AsyncStorage from "@react-native-async-storage/async-storage";
import { randomUUID } from "expo-crypto";

const digit = () => Math.floor(Math.random() * 16).toString(16);

export function newRequestKey(): string {
  try {
    return randomUUID();
  } catch {
    const variant = (Math.floor(Math.random() * 4) + 8).toString(16);
    return "xxxxxxxx-xxxx-4xxx-vxxx-xxxxxxxxxxxx".replace(/[xv]/g, (sign) =>
      sign === "v" ? variant : digit(),
    );
  }
}

/**
 * The key under which a package is bought. It is kept before the request leaves, so that every further try, also after
 * a restart, means the same purchase.
 */
export async function checkoutKey(businessId: string, userId: number, segments: number) {
  const storageKey = `sms-credit-checkout:${businessId}:${userId}:${segments}`;
  const kept = await AsyncStorage.getItem(storageKey);
  if (kept) return { key: kept, storageKey };
  const key = newRequestKey();
  await AsyncStorage.setItem(storageKey, key);
  return { key, storageKey };
}
