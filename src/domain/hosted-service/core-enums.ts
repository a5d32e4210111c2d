/** Creates an enum whose keys equal its values. */
const enumOf = <T extends string>(...values: T[]) =>
  Object.freeze(Object.fromEntries(values.map((value) => [value, value]))) as { readonly [K in T]: K };
/**
 * Turns the type of an enum object into the union of its values, such as "ADMIN" | "USER".
 */
type ValueOf<E> = E[keyof E];

/**
 * The constant and the type share a name, which TypeScript allows because values and types have
 * separate namespaces. One import therefore serves for `UserRole.ADMIN` and for annotations, and a
 * plain "ADMIN" is accepted as well.
 */
export const UserRole = enumOf("ADMIN", "USER");
export type UserRole = ValueOf<typeof UserRole>;
export const MessageRole = enumOf("USER", "AI");
export type MessageRole = ValueOf<typeof MessageRole>;
export const VoiceStatus = enumOf("PENDING", "TRANSCRIBED", "FAILED");
export type VoiceStatus = ValueOf<typeof VoiceStatus>;
export const POSType = enumOf("WEBSITE", "IN_PERSON");
export type POSType = ValueOf<typeof POSType>;
export const CurrencyType = enumOf("FIAT", "CRYPTO", "COMMODITY");
export type CurrencyType = ValueOf<typeof CurrencyType>;
export const UnitType = enumOf("VOLUME", "WEIGHT", "COUNT", "LENGTH");
export type UnitType = ValueOf<typeof UnitType>;
export const SettingType = enumOf("STRING", "NUMBER", "BOOLEAN", "JSON");
export type SettingType = ValueOf<typeof SettingType>;
export const DocumentType = enumOf(
  "GOODS_RECEIPT",
  "INVENTORY_INCREASE",
  "INVENTORY_DECREASE",
  "INVENTORY_WASTE",
  "INVENTORY_ADJUSTMENT",
  "PURCHASE_RETURN",
);
export type DocumentType = ValueOf<typeof DocumentType>;
export const InventoryTransactionType = enumOf("IN", "OUT");
export type InventoryTransactionType = ValueOf<typeof InventoryTransactionType>;
/**
 * The key is also the string value, so renaming a status changes the data that is written and
 * compared, not just the code.
 */
export const SaleOrderStatus = enumOf("PENDING", "CONFIRMED", "SHIPPED", "COMPLETED", "CANCELLED", "DRAFT");
export type SaleOrderStatus = ValueOf<typeof SaleOrderStatus>;
