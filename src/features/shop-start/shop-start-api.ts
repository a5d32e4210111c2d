import { pathValue } from "@/core/http/path";
import { readAny, readEnter, readIntake, readPublish, readState } from "./records";
import { shopStartRequest } from "./request";

/** The server leads the shop's start; these are the calls by which the phone follows and feeds it. */
export const shopStartApi = {
  state: (signal?: AbortSignal) =>
    shopStartRequest("/state", readState, "وضعیت فروشگاه خوانده نشد.", { signal }),
  enter: () => shopStartRequest("/enter", readEnter, "ورود به فروشگاه انجام نشد.", { method: "POST" }),
  dismissCapturePrompt: () =>
    shopStartRequest("/capture-prompt/dismiss", readAny, "انجام نشد.", { method: "POST" }),
  continueOn: (on: "web" | "phone") =>
    shopStartRequest("/continue", readAny, "انجام نشد. دوباره امتحان کن.", { method: "POST", body: { on } }),
  createIntake: (body: { kind: "photos"; source: "app" }) =>
    shopStartRequest("/intakes", readIntake, "آماده‌سازی عکس‌ها انجام نشد.", { method: "POST", body }),
  intake: (id: string, signal?: AbortSignal) =>
    shopStartRequest(`/intakes/${pathValue(id)}`, readIntake, "وضعیت عکس‌ها خوانده نشد.", { signal }),
  addPhotos: (id: string, assetIds: string[]) =>
    shopStartRequest(`/intakes/${pathValue(id)}/photos`, readIntake, "عکس به دستیار نرسید.", {
      method: "POST",
      body: { assetIds },
    }),
  finish: (id: string) =>
    shopStartRequest(`/intakes/${pathValue(id)}/finish`, readIntake, "پایان عکس‌ها ثبت نشد.", {
      method: "POST",
    }),
  publish: () =>
    shopStartRequest("/publish", readPublish, "انتشار انجام نشد. دوباره امتحان کن.", { method: "POST" }),
  claimHandoff: (code: string, signal?: AbortSignal) =>
    shopStartRequest("/handoff/claim", readAny, "انجام نشد.", { method: "POST", body: { code }, signal }),
};
