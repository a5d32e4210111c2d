/** Returns the key of a draft. Each combination of business, product and picture has its own draft. */
export function studioDraftKey(
  businessId: string | number | null,
  sourceProductId?: string | number | null,
  assetId?: string | null,
): string {
  return JSON.stringify([businessId, sourceProductId ?? "", assetId ?? ""]);
}

export { studioDraftKey as studioDraftScopeKey };
