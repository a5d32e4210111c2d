/*
 * Checks how practice copies relate to their live shops, how a reset is confirmed, how job
 * progress is read, how trades are guessed and how pages are watermarked. The fixtures `live`,
 * `sandbox` and `job` are spread into variants, so changing one of their fields can shift several
 * expectations.
 */
import { applySandboxWatermark } from "../hosted-service/sandbox/print-watermark";
import { businessDisplayName, businessesForPicker, enterableSandboxOf, liveBusinessIdOf } from "./businesses";
import {
  isShopNameConfirmed,
  type SandboxJob,
  sandboxBuildStepStates,
  tradeSignupFields,
  watchSandboxJob,
} from "./sandbox-model";
import { resolveTradeCatalogKey, suggestCategoryForWords } from "./trade-keywords";

const live = { id: "b1", name: "گالری نارون", slug: "narvan" };
const sandbox = { ...live, id: "b2", name: "گالری نارون · تمرین", sandboxOfId: "b1" };

test("a practice copy is entered from its live business, not picked", () => {
  expect(businessesForPicker([{ business: live }, { business: sandbox }])).toEqual([{ business: live }]);
  expect([liveBusinessIdOf(live), liveBusinessIdOf(sandbox)]).toEqual([null, "b1"]);
  const copy = { id: "b2", name: "", slug: "narvan-test", active: true };
  expect(enterableSandboxOf({ ...live, currentSandbox: copy })).toEqual({ id: "b2", slug: "narvan-test" });
  expect(enterableSandboxOf({ ...live, currentSandbox: { ...copy, active: false } })).toBeNull();
});

// The linked live name wins over the copy's own name. Without it the suffix is cut off, but only
// from a copy: the last row has no `sandboxOfId` and keeps its suffix.
test.each([
  [{ ...sandbox, sandboxOf: { ...live, name: "نارون" } }, "نارون"],
  [sandbox, "گالری نارون"],
  [{ ...sandbox, name: "• محیط تست" }, "• محیط تست"],
  [{ ...live, name: "قهوه · تمرین" }, "قهوه · تمرین"],
])("%j is shown as %s", (business, name) => {
  expect(businessDisplayName(business)).toBe(name);
});

// Arabic letter forms and extra spaces are forgiven, but a space does not equal a zero-width
// non-joiner. A blank shop name folds to "", which nothing can confirm.
test.each([
  ["كافه  يلدا ", "کافه یلدا", true],
  ["نی نی", "نی‌نی", false],
  ["", " ", false],
])("%j confirms the shop %j: %s", (typed, name, confirmed) => {
  expect(isShopNameConfirmed(typed, name)).toBe(confirmed);
});

const job: SandboxJob = { id: "j1", kind: "sandbox_build", status: "RUNNING", step: "documents" };

// "documents" has index 2, so steps 0 and 1 are done. Without a job the index is 0.
test("the steps of a build", () => {
  const states = (of?: SandboxJob) => sandboxBuildStepStates(of).map((step) => step.state);
  expect(states(job)).toEqual(["done", "done", "current", "pending"]);
  expect(states({ ...job, status: "SUCCEEDED" })).toEqual(["done", "done", "done", "done"]);
  expect(states()).toEqual(["current", "pending", "pending", "pending"]);
});

// `since` is 10, so the success received at 9 is ignored, while replies received at 11 count.
test.each([
  ["a reply older than the request says nothing", { ...job, status: "SUCCEEDED" as const }, 9, "running"],
  ["a job that is no longer reported is done", null, 11, "done"],
  ["an expired job has failed", { ...job, status: "EXPIRED" as const }, 11, "failed"],
])("%s", (_, reported, statusUpdatedAt, outcome) => {
  const status = { job: reported };
  expect(watchSandboxJob({ jobId: "j1", since: 10, status, statusUpdatedAt })).toBe(outcome);
});

// The rows pin the order of the checks: a watch is an accessory unless it is smart, gold beats
// accessories, and accessories beat silver. Kitchen tools land in "home" because it precedes
// "tools" in the keyword table.
test.each([
  ["ساعت", "fashion"],
  ["ساعت هوشمند", "digital"],
  ["ساعت طلا", "jewellery"],
  ["بدلیجات نقره", "fashion"],
  ["لوازم یدکی موتور", "auto-parts"],
  ["ابزار آشپزخانه", "home"],
  ["كيف", "fashion"],
  ["پروتئین", "grocery"],
  [" ", "general"],
])("who sells %s is in the trade %s", (text, trade) => {
  expect(resolveTradeCatalogKey(text)).toBe(trade);
});

// Both categories are in the trade "fashion". The first text shares one word with the second
// category; "مانتو" shares none with either, and a tie keeps the earlier category.
test("the category that shares most words is suggested", () => {
  const category = (name: string) => ({ id: name, name, icon: "bag", tradeKey: "fashion" as const });
  const categories = [category("پوشاک زنانه"), category("کیف و کفش")];
  expect(suggestCategoryForWords("کفش مردانه", categories)?.name).toBe("کیف و کفش");
  expect(suggestCategoryForWords("مانتو", categories)?.name).toBe("پوشاک زنانه");
  expect(tradeSignupFields({ kind: "other" }, "  ")).toBeNull();
});

// In a replacement string, "$&" would insert the matched text, so this label shows that it is
// taken literally.
test("the watermark is put in once, escaped, and copies nothing of the page", () => {
  const marked = applySandboxWatermark("<html><head></head><BODY class='a'>متن</BODY></html>", "<$&>");
  expect(marked).toMatch(
    /<\/style><\/head><BODY class='a'><div [^>]*><span>&#60;\$&#38;&#62;<\/span><\/div>متن/,
  );
  expect(applySandboxWatermark(marked)).toBe(marked);
});
