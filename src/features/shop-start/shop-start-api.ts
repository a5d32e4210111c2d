/*
 * Gathers the requests of the shop setup, each passing its reply through `payloadOf` with a
 * fallback message and a reader. For photos, an intake is created, uploaded pictures are added by
 * their asset ids, and `finish` ends the adding. These calls each give the whole intake, so the
 * caller can replace its copy with the newest one.
 */
import { type ApiResult, api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { anything, type Read } from "@/core/http/shape";
import { readEnter, readIntake, readPublish, readState } from "./records";

const shopStart = api.v0["shop-start"];

/**
 * Takes the request already started, so calling one of the methods below sends it at once. What
 * `readReply` throws reaches the caller as a rejected promise.
 */
const payloadOf = async <T>(request: Promise<ApiResult<unknown>>, fallback: string, read: Read<T>) =>
  readReply(await request, fallback, read).payload;

/** The requests for setting up a shop: the server runs the setup, the app shows it and sends the user's input. */
export const shopStartApi = {
  // Takes a signal, as `intake` does, so that a read can be cancelled when its result is no longer
  // needed.
  state: (signal?: AbortSignal) =>
    payloadOf(shopStart.state.get({ fetch: { signal } }), "وضعیت فروشگاه خوانده نشد.", readState),
  enter: () => payloadOf(shopStart.enter.post(), "ورود به فروشگاه انجام نشد.", readEnter),
  // Read with `anything`, because no shape is expected of the payload.
  dismissCapturePrompt: () => payloadOf(shopStart["capture-prompt"].dismiss.post(), "انجام نشد.", anything),
  continueOn: (on: "web" | "phone") =>
    payloadOf(shopStart.continue.post({ on }), "انجام نشد. دوباره امتحان کن.", anything),
  createIntake: (body: { kind: "photos"; source: "app" }) =>
    payloadOf(shopStart.intakes.post(body), "آماده‌سازی عکس‌ها انجام نشد.", readIntake),
  intake: (id: string, signal?: AbortSignal) =>
    payloadOf(shopStart.intakes({ id }).get({ fetch: { signal } }), "وضعیت عکس‌ها خوانده نشد.", readIntake),
  addPhotos: (id: string, assetIds: string[]) =>
    payloadOf(shopStart.intakes({ id }).photos.post({ assetIds }), "عکس به دستیار نرسید.", readIntake),
  finish: (id: string) =>
    payloadOf(shopStart.intakes({ id }).finish.post(), "پایان عکس‌ها ثبت نشد.", readIntake),
  // The reply carries the new shop state, so the caller can start waiting without loading it
  // first.
  publish: () => payloadOf(shopStart.publish.post(), "انتشار انجام نشد. دوباره امتحان کن.", readPublish),
  claimHandoff: (code: string) => payloadOf(shopStart.handoff.claim.post({ code }), "انجام نشد.", anything),
};
