import type { Hono } from "hono";
import type { Variables } from "./context";
import type { Fault } from "./faults";
import type { SampleUser } from "./sample/people";
import type { StateName } from "./states";

interface Controls {
  app: Hono<{ Variables: Variables }>;
  next(path: string, fault: Fault): void;
  session(user: SampleUser, businessId?: string): unknown;
  enter(name: StateName): unknown;
}

/** The same controls over HTTP, for tests that run in another process than the service. */
export function testDoor(service: Controls) {
  service.app.post("/_test/next", async (c) => {
    const { path, ...fault } = await c.req.json<Fault & { path: string }>();
    service.next(path, fault);
    return c.json({});
  });
  service.app.post("/_test/session", async (c) => {
    const { user, businessId } = await c.req.json<{ user: SampleUser; businessId?: string }>();
    return c.json(service.session(user, businessId));
  });
  service.app.post("/_test/state", async (c) => {
    const { name } = await c.req.json<{ name: StateName }>();
    return c.json(service.enter(name));
  });
}
