const TRANSACTIONAL_PREFIXES = ["/order", "/finance/record-purchase", "/inventory-document"];

let pathname: string | null = null;

/** Stores the path for code outside components. Only the root stack calls this. */
export function setCurrentPathname(next: string) {
  pathname = next;
}

export function currentPathname(): string {
  return pathname ?? "/";
}

/** False until the app has shown its first screen. */
export function isScreenOpen(): boolean {
  return pathname !== null;
}

export function isOnOnboardingRoute(): boolean {
  return liesUnder(currentPathname(), "/onboarding");
}

/**
 * Whether the path is a screen for recording a sale, a purchase or an inventory document. While such a screen is open,
 * optional update notices and restarts must wait.
 */
export function isTransactionalPathname(path: string): boolean {
  return TRANSACTIONAL_PREFIXES.some((prefix) => liesUnder(path, prefix));
}

function liesUnder(path: string, prefix: string): boolean {
  return path === prefix || path.startsWith(`${prefix}/`);
}
