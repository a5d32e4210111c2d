/**
 * Counts an intake as active while collecting or running; a missing one is inactive.
 */
export function isShopStartIntakeActive(intake: { status: string } | null | undefined): boolean {
  return intake?.status === "collecting" || intake?.status === "running";
}
