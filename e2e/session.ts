import type { Page } from "@playwright/test";
import type { ReadySession } from "../local-service/sessions";

/** Writes a session to the browser's storage before the app loads. */
export function writeSession(page: Page, { tab, local }: ReadySession) {
  return page.addInitScript(
    ([forTheTab, forTheBrowser]) => {
      // Writes the session only on the first load, because a reload must keep what the app has stored since.
      if (sessionStorage.getItem("session-written")) return;
      sessionStorage.setItem("session-written", "yes");
      for (const [key, value] of Object.entries(forTheTab)) sessionStorage.setItem(key, value);
      for (const [key, value] of Object.entries(forTheBrowser)) localStorage.setItem(key, value);
    },
    [tab, local] as const,
  );
}
