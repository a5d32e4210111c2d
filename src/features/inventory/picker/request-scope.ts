/** The state of the picker that a reply depends on. `generation` increases each time the picker opens. */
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
