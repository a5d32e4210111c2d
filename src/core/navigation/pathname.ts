const TRANSACTIONAL_PREFIXES = ["/order", "/finance/record-purchase", "/inventory-document"];

let pathname = "/";

/** Kept for code outside screens; only the root stack records it. */
export function setCurrentPathname(next: string) {
  pathname = next;
}

export function currentPathname(): string {
  return pathname;
}

export function isOnOnboardingRoute(): boolean {
  return liesUnder(pathname, "/onboarding");
}

/** Screens where something is being recorded, which nothing may cover. */
export function isTransactionalPathname(path: string): boolean {
  return TRANSACTIONAL_PREFIXES.some((prefix) => liesUnder(path, prefix));
}

function liesUnder(path: string, prefix: string): boolean {
  return path === prefix || path.startsWith(`${prefix}/`);
}
