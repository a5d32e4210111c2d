/** Returns the key of a draft: there is one for each combination of business, product and picture. */
export function studioDraftKey(
  businessId: string | number | null,
  sourceProductId?: string | number | null,
  assetId?: string | null,
): string {
  return JSON.stringify([businessId, sourceProductId ?? "", assetId ?? ""]);
}

export { studioDraftKey as studioDraftScopeKey };
