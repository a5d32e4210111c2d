/*
 * Answers the phone app's housekeeping calls without storing anything. Registrations are checked
 * for one required text and echoed back, while deletions and update calls get fixed replies, so
 * nothing registered here can be read back later.
 */
import type { Feature } from "./context";
import { bodyOf, invalid, ok, textOf } from "./reply";

/** App installs, phones registered for push notifications, and app updates. */
export const devices: Feature = (app) => {
  app.put("/v0/app-installs/:id", async (c) => {
    const body = await bodyOf(c);
    return textOf(body.platform) ? ok(c, { id: c.req.param("id") }) : invalid(c, "سیستم‌عامل گوشی مشخص نیست");
  });
  app.delete("/v0/app-installs/:id", (c) => ok(c, null));

  app.post("/v0/notifications/devices", async (c) => {
    const { expoPushToken } = await bodyOf(c);
    return textOf(expoPushToken) ? ok(c, { expoPushToken }) : invalid(c, "نشانی گوشی مشخص نیست");
  });
  app.delete("/v0/notifications/devices/:token", (c) => ok(c, null));

  // The empty object names no newer build.
  app.get("/v0/updates/latest-binary", (c) => ok(c, {}));
  app.post("/v0/updates/native-builds", (c) => ok(c, null));
};
