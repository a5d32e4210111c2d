/** One opening of the picker for one branch. */
export type ProductPickerRequestScope = { generation: number; branchId: number | null };

/** A reply counts only in the opening, and for the branch, that it was asked in. */
export function isProductPickerRequestCurrent({
  visible,
  requestScope,
  currentScope,
}: {
  visible: boolean;
  requestScope: ProductPickerRequestScope;
  currentScope: ProductPickerRequestScope;
}): boolean {
  return (
    visible &&
    requestScope.generation === currentScope.generation &&
    requestScope.branchId === currentScope.branchId
  );
}
