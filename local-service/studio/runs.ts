/*
 * Starts studio runs, lists them and adds or replaces attempts in them. There is no background
 * work: `begin` draws the picture immediately and sets a future end time, and the view derives
 * progress from that. Routes that alter a run go through `change`, which finds the run, applies
 * the alteration once per idempotency key and replies with the run's current state. Runs, keys and
 * the mood that decides outcomes are all shared through the shop's studio record.
 */
import { randomUUID } from "node:crypto";
import type { StudioRunInput, StudioSocialContent } from "@/domain/studio/run";
import { type Ctx, can, type Feature } from "../context";
import { assetOf } from "../files";
import { bodyOf, notFound, ok, refuse, textOf } from "../reply";
import type { Place } from "../shop";
import { makePicture } from "./make-picture";
import { type Attempt, type Run, studioOf } from "./records";
import { runStatus, showRun } from "./run-view";

const WORK_MS = 3000;
const SLOW_MS = 120_000;

/**
 * What the caller decides about an attempt; `begin` adds the id, times, outcome and picture.
 */
type Order = Pick<Attempt, "version" | "modelSlot" | "prompt" | "content">;

/**
 * The mood is read now and fixed in the attempt, so a later change of mood does not affect it.
 * Normally slot 1 takes 3000 ms and slot 2 takes 4500 ms, so the two pictures of a post finish one
 * after the other. The number given to `makePicture` is 1 for slot 1 of version 1 and 2 for slot
 * 2, which selects different props.
 */
function begin(place: Place, input: StudioRunInput, order: Order): Attempt {
  const { mood } = studioOf(place);
  const startedAt = Date.now();
  const work = mood === "is slow" ? SLOW_MS : WORK_MS + (order.modelSlot - 1) * 1500;
  return {
    ...order,
    id: randomUUID(),
    startedAt,
    endsAt: startedAt + work,
    outcome: mood === "fails" ? "FAILED" : mood === "cancels" ? "CANCELED" : "COMPLETED",
    outputId: makePicture(place, input, order.version + order.modelSlot - 1, order.content),
  };
}

/** For a post, the studio makes two pictures to choose from. */
const slotsOf = ({ operationType, socialFormat }: StudioRunInput) =>
  operationType === "SOCIAL_CONTENT" && socialFormat !== "STORY" ? [1, 2] : [1];

export function startRun(place: Place, input: StudioRunInput, userId: number): Run {
  const studio = studioOf(place);
  const content = input.socialContent ?? null;
  // Ids continue from the highest in use and start at 401 in a studio without runs. With sample
  // runs up to 407, the next is 408.
  const run: Run = {
    id: Math.max(400, ...studio.runs.map(({ id }) => id)) + 1,
    input,
    createdAt: Date.now(),
    userId,
    attempts: slotsOf(input).map((modelSlot) =>
      begin(place, input, { version: 1, modelSlot, prompt: null, content }),
    ),
  };
  studio.runs.unshift(run);
  return run;
}

/** Calls `carryOut` only once for each idempotency key. A retry gets the id that the first call returned. */
export function onceForKey(c: Ctx, key: unknown, carryOut: () => number): number {
  const { keys } = studioOf(c.var);
  // An empty key is never stored, so requests without a key are carried out each time. The key is
  // saved after `carryOut` returns; if that throws, a retry can run it again.
  const known = keys.get(textOf(key));
  if (known !== undefined) return known;
  const id = carryOut();
  if (textOf(key)) keys.set(textOf(key), id);
  return id;
}

/**
 * An id that is not a number becomes NaN, which equals nothing, so no run is found.
 */
const findRun = (c: Ctx, id: unknown) => studioOf(c.var).runs.find((run) => run.id === Number(id));

/** Returns a route handler that changes an existing run. */
const change = (carryOut: (c: Ctx, run: Run, body: Record<string, unknown>) => unknown) => async (c: Ctx) => {
  const run = findRun(c, c.req.param("id"));
  if (!run) return notFound(c, "این ساخت");
  const body = await bodyOf(c);
  // `carryOut` has to do its work synchronously, since its result is not awaited before the reply.
  // A repeated key skips it but still gets the run as it is now.
  onceForKey(c, body.idempotencyKey, () => {
    carryOut(c, run, body);
    return run.id;
  });
  return ok(c, showRun(c, run));
};

/**
 * Uses the highest version, not the number of attempts: a post with two pictures of version 1
 * continues with 2.
 */
const nextVersion = ({ attempts }: Run) => Math.max(...attempts.map(({ version }) => version)) + 1;

export const runs: Feature = (app) => {
  app.get("/v0/assets/studio/runs", can("studio.view"), (c) => {
    const { take, skip, operationType } = c.req.query();
    const wanted = studioOf(c.var).runs.filter(
      ({ input }) => !operationType || input.operationType === operationType,
    );
    // A missing, zero or non-numeric `take` becomes 20. `total` counts the matches before paging.
    const page = { skip: Number(skip) || 0, take: Number(take) || 20 };
    const items = wanted.slice(page.skip, page.skip + page.take).map((run) => showRun(c, run));
    return ok(c, { items, meta: { ...page, total: wanted.length } });
  });

  app.get("/v0/assets/studio/runs/:id", can("studio.view"), (c) => {
    const run = findRun(c, c.req.param("id"));
    return run ? ok(c, showRun(c, run)) : notFound(c, "این ساخت");
  });

  app.post("/v0/assets/studio/runs", can("studio.create"), async (c) => {
    // The key is split off so that it is not stored with the run's input.
    const { idempotencyKey, ...input } = (await bodyOf(c)) as unknown as StudioRunInput;
    // With neither field given, this is a list holding undefined, which the next check rejects
    // like an unknown photo.
    const photos = input.inputAssetIds ?? [input.inputAssetId];
    if (photos.length === 0 || photos.some((id) => !id || !assetOf(c, id))) return notFound(c, "تصویر");
    const id = onceForKey(c, idempotencyKey, () => startRun(c.var, input, c.var.person.id).id);
    const run = findRun(c, id);
    return run ? ok(c, showRun(c, run), undefined, 201) : notFound(c, "این ساخت");
  });

  app.post(
    "/v0/assets/studio/runs/:id/generations",
    can("studio.create"),
    change((c, run, { prompt, socialContent }) => {
      // Computed once, before any attempt is added, so that both pictures of a post share a
      // version.
      const version = nextVersion(run);
      const content = (socialContent as StudioSocialContent | undefined) ?? null;
      const orders = slotsOf(run.input).map((modelSlot) => ({
        version,
        modelSlot,
        prompt: textOf(prompt),
        content,
      }));
      run.attempts.push(...orders.map((order) => begin(c.var, run.input, order)));
    }),
  );

  app.post(
    "/v0/assets/studio/runs/:id/iterations",
    can("studio.create"),
    change((c, run, { prompt }) => {
      // Makes one picture, even for a post, and without content it has no headline.
      const order = { version: nextVersion(run), modelSlot: 1, prompt: textOf(prompt), content: null };
      run.attempts.push(begin(c.var, run.input, order));
    }),
  );

  app.post(
    "/v0/assets/studio/runs/:id/candidates/:attemptId/retry",
    can("studio.create"),
    change((c, run) => {
      const old = run.attempts.find(({ id }) => id === c.req.param("attemptId"));
      // Replaces the attempt in place with new times, outcome and picture. `begin` makes a new id,
      // so the old one is put back for clients that refer to it.
      if (old) Object.assign(old, { ...begin(c.var, run.input, old), id: old.id });
    }),
  );

  app.post(
    "/v0/assets/studio/runs/:id/candidates/:attemptId/recompose",
    can("studio.create"),
    change((c, run, body) => {
      const old = run.attempts.find(({ id }) => id === c.req.param("attemptId"));
      if (!old) return;
      const content = body.content as StudioSocialContent;
      // Uses the same sum as `begin`, so slot 2 of version 1 is drawn with 2 again and keeps its
      // prop while the headline changes.
      const outputId = makePicture(c.var, run.input, old.version + old.modelSlot - 1, content);
      const now = Date.now();
      // Equal start and end times make the new attempt finished at once. These fields must be
      // spread after `old` to replace its own.
      const made = { id: randomUUID(), version: nextVersion(run), modelSlot: 1, startedAt: now, endsAt: now };
      run.attempts.push({ ...old, ...made, content, outputId });
    }),
  );

  app.post("/v0/assets/studio/runs/:id/notify-when-ready", can("studio.view"), (c) => {
    const run = findRun(c, c.req.param("id"));
    if (!run) return refuse(c, 404, "NOT_FOUND", "این ساخت پیدا نشد");
    // Failed and canceled runs count as finished too.
    return ok(c, { finished: !["QUEUED", "RUNNING"].includes(runStatus(run)) });
  });
};
