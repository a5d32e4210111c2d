/** What a request was sent for: the opening of the picker (each has its own `generation`) and the branch. */
export type ProductPickerRequestScope = { generation: number; branchId: number | null };

/** Whether a reply is still wanted: the picker has not been closed since the request, and has the same branch. */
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
