/*
 * Simulates the practice copy of a shop: creating it, resetting it and archiving it. No timer
 * runs. A build only records when it started, and each status request works out from the clock how
 * far it has come. The first request after the last step carries out the effect of the build, so a
 * copy stays inactive until somebody asks for the status. Requests from the live shop and from its
 * copy share one practice record, because both are first traced back to the live business.
 */
import { SANDBOX_BUILD_STEPS } from "@/domain/sandbox/sandbox-model";
import { sandboxDomain } from "@/domain/sandbox/site-address";
import { catalogOf } from "./catalog/records";
import { type Ctx, can, type Feature } from "./context";
import { type Body, bodyOf, ok, refuse } from "./reply";
import { type Business, newBusiness } from "./sample/people";
import { type Place, records } from "./shop";

const STEP_MS = 1000;

interface Build {
  id: string;
  mode: "create" | "reset";
  startedAt: number;
  /** Activates the new practice copy or resets the current copy's orders. Called once, when the build has succeeded. */
  finish: () => void;
  /**
   * Set together with the call of finish, so that later status requests don't repeat it.
   */
  isFinished: boolean;
}

interface Practice {
  copy: Business | null;
  build: Build | null;
  /**
   * "fails" stops a build from its third second on, and "is slow" holds it at the second step
   * forever.
   */
  mood: "builds" | "fails" | "is slow";
}

/**
 * From inside a practice copy this leads to the shop that it was made from. A live shop matches
 * nothing and stays as it is.
 */
export const liveOf = ({ shop, business }: Place): Place => ({
  shop,
  business: shop.businesses.find((one) => one.id === business.sandboxOfId) ?? business,
});

/** The practice copy of a live business, and its latest build. */
const practices = records("practice", ({ shop, business }): Practice => {
  const copy = shop.businesses.find((one) => one.sandboxOfId === business.id && one.active) ?? null;
  return { copy, build: null, mood: "builds" };
});
export const practiceOf = (place: Place) => practices(liveOf(place));

function jobOf({ build, mood }: Practice) {
  if (!build) return null;
  const { id, mode, startedAt } = build;
  // A build that started 2.3 seconds ago has passed 2 steps and is at the step with index 2.
  const passed = mood === "is slow" ? 1 : Math.floor((Date.now() - startedAt) / STEP_MS);
  const job = {
    id,
    kind: "sandbox_build",
    mode,
    step: SANDBOX_BUILD_STEPS[Math.min(passed, 3)],
    error: null,
  };
  if (mood === "fails" && passed > 1) return { ...job, step: "documents", status: "FAILED" };
  if (passed < SANDBOX_BUILD_STEPS.length) return { ...job, status: passed === 0 ? "QUEUED" : "RUNNING" };
  // Without the guard, each further status request after a reset of the orders would delete the
  // orders made since.
  if (!build.isFinished) build.finish();
  build.isFinished = true;
  return { ...job, status: "SUCCEEDED" };
}

function start(practice: Practice, mode: Build["mode"], finish: () => void) {
  const id = `build-${Date.now()}`;
  // A new build replaces the previous one. If that had not finished, its effect never happens.
  practice.build = { id, mode, startedAt: Date.now(), finish, isFinished: false };
  return id;
}

/** Creates a practice copy with the same members as its shop. It is inactive until its build has succeeded. */
function newCopy({ shop, business: live }: Place, source: unknown): Business {
  // Inactive copies count too, which keeps ids unique: the first copy of "naroon" is
  // "naroon-practice", the next "naroon-practice-2".
  const number = shop.businesses.filter((one) => one.sandboxOfId === live.id).length;
  const id = `${live.id}-practice${number ? `-${number + 1}` : ""}`;
  const copy: Business = {
    ...newBusiness(id, `${live.name} · تمرین`, `${live.slug}-practice`),
    sandboxOfId: live.id,
    active: false,
    filled: "sample",
  };
  if ((source as Body | undefined)?.type === "copy") {
    // Sample orders contain sample products. If the shop started without those, its copy gets no sample orders either.
    copy.filled = live.filled;
    // The deep clone keeps edits in the practice copy away from the live shop's products.
    shop.kept.set(`catalog:${id}`, structuredClone(catalogOf({ shop, business: live })));
  }
  shop.businesses.push(copy);
  const members = shop.memberships.filter((one) => one.businessId === live.id);
  shop.memberships.push(...members.map((one) => ({ ...one, businessId: id })));
  return copy;
}

export function buildPractice(live: Place, source: unknown) {
  const practice = practiceOf(live);
  const copy = newCopy(live, source);
  // Set before the build is done, so a second request to create a copy is refused meanwhile.
  practice.copy = copy;
  start(practice, "create", () => {
    copy.active = true;
  });
}

function resetPractice(live: Place, practice: Practice, { mode, source }: Body) {
  const { copy } = practice;
  if (mode === "documents") {
    // Only the orders go. The copy, its id and its catalogue stay.
    return start(practice, "reset", () => live.shop.kept.delete(`orders:${copy?.id}`));
  }
  const next = newCopy(live, source);
  // If the first build never succeeded, there is nothing to reset, and the job counts as a
  // creation.
  const isFirst = !copy?.active;
  return start(practice, isFirst ? "create" : "reset", () => {
    // The switch waits for success, so the old copy stays usable during the build and after a
    // failed one.
    if (copy) copy.active = false;
    next.active = true;
    practice.copy = next;
  });
}

function statusOf(c: Ctx) {
  const { business: live } = liveOf(c.var);
  const practice = practiceOf(c.var);
  const job = jobOf(practice);
  // Read after jobOf, which may just have finished a build and replaced the copy.
  const { copy } = practice;
  return {
    sandbox: copy && { id: copy.id, slug: copy.slug, domain: sandboxDomain(copy.slug) },
    liveBusiness: { id: live.id, name: live.name },
    job,
  };
}

/** Builds, resets and archives a shop's practice copy. */
export const sandbox: Feature = (app) => {
  app.get("/v0/sandbox", (c) => ok(c, statusOf(c)));

  app.post("/v0/sandbox", can("settings.sandbox"), async (c) => {
    if (practiceOf(c.var).copy) return refuse(c, 409, "SANDBOX_EXISTS", "این فروشگاه تمرین دارد");
    buildPractice(liveOf(c.var), (await bodyOf(c)).source);
    return ok(c, null);
  });

  app.post("/v0/sandbox/reset", can("settings.sandbox"), async (c) => {
    const practice = practiceOf(c.var);
    if (!practice.copy) return refuse(c, 404, "SANDBOX_NOT_FOUND", "این فروشگاه محیط تمرین ندارد");
    // A retry after a failed first build succeeds. With an active copy, resets go on failing.
    if (practice.mood === "fails" && !practice.copy.active) practice.mood = "builds";
    return ok(c, { jobId: resetPractice(liveOf(c.var), practice, await bodyOf(c)) });
  });

  app.post("/v0/sandbox/archive", can("settings.sandbox"), (c) => {
    const practice = practiceOf(c.var);
    const { copy } = practice;
    if (copy) copy.active = false;
    // Sessions in the practice copy continue in the live shop.
    for (const session of c.var.shop.sessions.values())
      if (copy && session.businessId === copy.id) session.businessId = liveOf(c.var).business.id;
    // Clearing the copy allows a new one to be created, and dropping the build means that an
    // unfinished one can't activate anything later.
    Object.assign(practice, { copy: null, build: null });
    return ok(c, null);
  });
};
