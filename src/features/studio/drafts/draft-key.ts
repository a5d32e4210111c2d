/** Tells apart the work on one picture of one product of one business. */
export function studioDraftKey(
  businessId: string | number | null,
  sourceProductId?: string | number | null,
  assetId?: string | null,
): string {
  return JSON.stringify([businessId, sourceProductId ?? "", assetId ?? ""]);
}

export { studioDraftKey as studioDraftScopeKey };
