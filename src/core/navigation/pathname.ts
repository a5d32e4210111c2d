const TRANSACTIONAL_PREFIXES = ["/order", "/finance/record-purchase", "/inventory-document"];

let pathname: string | null = null;

/** Kept for code outside screens; only the root stack records it. */
export function setCurrentPathname(next: string) {
  pathname = next;
}

export function currentPathname(): string {
  return pathname ?? "/";
}

/** False while the app gets ready to draw its first screen. */
export function isScreenOpen(): boolean {
  return pathname !== null;
}

export function isOnOnboardingRoute(): boolean {
  return liesUnder(currentPathname(), "/onboarding");
}

/** Screens where something is being recorded, which nothing may cover. */
export function isTransactionalPathname(path: string): boolean {
  return TRANSACTIONAL_PREFIXES.some((prefix) => liesUnder(path, prefix));
}

function liesUnder(path: string, prefix: string): boolean {
  return path === prefix || path.startsWith(`${prefix}/`);
}
