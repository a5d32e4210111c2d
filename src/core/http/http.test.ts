import { waitFor } from "@testing-library/react";
import { router } from "expo-router";
import { startService } from "../../../test/service";
import { subscribeAccessRefresh } from "../access/refresh-signal";
import { NETWORK_ERROR_MESSAGE, NetworkRequestError, TIMEOUT_ERROR_MESSAGE } from "../errors";
import { setCurrentPathname } from "../navigation/pathname";
import { isAuthenticatedNow } from "../session/auth-store";
import { useBusinessStore } from "../session/business-store";
import { api } from "./api";
import { authorizedFetch } from "./authorized-fetch";
import { readReply } from "./reply";
import { chooseServer, DEFAULT_API_URL, normalizeServerUrl, parseServerOverride } from "./server-address";
import { anything, record } from "./shape";

const PATH = "/v0/admin/me";
const me = () => api.v0.admin.me.get();
let app: ReturnType<typeof startService>;
let replace: jest.SpyInstance;

beforeEach(async () => {
  app = startService();
  await app.signIn("owner");
  setCurrentPathname("/dashboard");
  replace = jest.spyOn(router, "replace").mockImplementation(() => {});
  replace.mockClear();
});
afterEach(() => jest.useRealTimers());

describe("a request path", () => {
  it.each<[string, string | null]>([
    ["12", "/v0/orders/12/items"],
    ["x/../../auth?a#b\\c", "/v0/orders/x%2F..%2F..%2Fauth%3Fa%23b%5Cc/items"],
    ["already%5Bencoded%5D", "/v0/orders/already%5Bencoded%5D/items"],
    [".\t.", "/v0/orders/.%09./items"],
    ["..", null],
    ["%2e%2E", null],
  ])("keeps the value %j in its place", async (orderId, path) => {
    const result = await api.v0.orders({ orderId }).items.get();
    expect(app.calls()).toEqual(path ? [`GET ${path}`] : []);
    if (!path) expect(result).toMatchObject({ data: null, error: { status: 400 } });
  });

  it("has words that are also verbs or members of functions", async () => {
    await api.v0.documents({ id: 3 }).post.post({});
    await api.v0.documents({ id: 3 }).apply.put({}, { query: { from: "a b", none: undefined } });
    expect(app.calls()).toEqual(["POST /v0/documents/3/post", "PUT /v0/documents/3/apply?from=a%20b"]);
  });
});

describe("a failure", () => {
  it("without a reply is a result that carries the transport failure", async () => {
    app.service.next(PATH, { lost: true });
    const result = await me();
    expect(result).toMatchObject({ data: null, status: 503, error: { status: 503 } });
    expect(result.error?.value).toBeInstanceOf(NetworkRequestError);
    expect(() => readReply(result, "خوانده نشد", record())).toThrow(NETWORK_ERROR_MESSAGE);
  });

  it("under status 200 is one for reads and writes", async () => {
    app.service.next(PATH, { refuse: { status: 200, message: "این کالا فروش رفته", code: "SOLD" } });
    const refused = await me();
    expect(() => readReply(refused, "نشد", anything)).toThrow(
      expect.objectContaining({ message: "این کالا فروش رفته", code: "SOLD", status: 200, kind: "refused" }),
    );
  });

  it("comes after 90 seconds without a reply, and as it is when the caller gave up", async () => {
    const controller = new AbortController();
    app.service.next(PATH, { slow: 200_000 });
    app.service.next(PATH, { slow: 200_000 });
    jest.useFakeTimers();
    const late = authorizedFetch(`${DEFAULT_API_URL}${PATH}`).catch((error) => error);
    const left = authorizedFetch(`${DEFAULT_API_URL}${PATH}`, { signal: controller.signal }).catch((e) => e);
    await jest.advanceTimersByTimeAsync(50_000);
    controller.abort();
    expect((await left).name).toBe("AbortError");
    await jest.advanceTimersByTimeAsync(40_000);
    expect((await late).message).toBe(TIMEOUT_ERROR_MESSAGE);
  });
});

it("gives up a reply that begins and never ends", async () => {
  globalThis.fetch = async (_, init) => {
    const start = (body: ReadableStreamDefaultController) =>
      init?.signal?.addEventListener("abort", () => body.error(new Error("aborted")));
    return new Response(new ReadableStream({ start }));
  };
  jest.useFakeTimers();
  const result = me();
  await jest.advanceTimersByTimeAsync(90_000);
  expect((await result).error?.value).toMatchObject({ kind: "timeout" });
});

describe("a refused session", () => {
  it("signs out once for many replies, and tells the server nothing", async () => {
    app.service.shop.sessions.clear();
    const results = await Promise.all([me(), me(), me()]);
    expect(results.map(({ status }) => status)).toEqual([401, 401, 401]);
    expect(results[0].error?.value).toMatchObject({ success: false });
    await waitFor(() => expect(sessionStorage.getItem("userToken")).toBeNull());
    expect(isAuthenticatedNow()).toBe(false);
    expect(useBusinessStore.getState().businesses).toEqual([]);
    expect(replace.mock.calls).toEqual([["/onboarding"]]);
    expect(app.calls()).toHaveLength(3);
  });

  it("of somebody who is signed out signs nobody out", async () => {
    sessionStorage.clear();
    const { status } = await me();
    expect(status).toBe(401);
    await new Promise((done) => setTimeout(done));
    expect(isAuthenticatedNow()).toBe(true);
    expect(replace).not.toHaveBeenCalled();
  });

  it("that another one has replaced leaves the new one alone", async () => {
    app.service.shop.sessions.clear();
    app.service.next(PATH, { slow: 20 });
    const late = me();
    await new Promise((done) => setTimeout(done));
    await app.signIn("manager");
    expect((await late).status).toBe(401);
    await new Promise((done) => setTimeout(done));
    expect(isAuthenticatedNow()).toBe(true);
    expect(replace).not.toHaveBeenCalled();
  });

  it("asks for a business once, until one is chosen", async () => {
    const refuse = { status: 403, code: " BUSINESS_SELECTION_REQUIRED " };
    const ask = async () => {
      app.service.next(PATH, { refuse });
      await me();
    };
    const { currentBusiness, businesses } = useBusinessStore.getState();
    await Promise.all([ask(), ask()]);
    await waitFor(() => expect(useBusinessStore.getState().currentBusinessId).toBeNull());
    expect(useBusinessStore.getState().businesses).toEqual(businesses);
    expect(replace.mock.calls).toEqual([["/onboarding/select-business"]]);

    useBusinessStore.getState().setCurrentBusiness(currentBusiness, "OWNER");
    await ask();
    await waitFor(() => expect(replace).toHaveBeenCalledTimes(2));
  });

  it("leaves a user alone who is signing in already", async () => {
    setCurrentPathname("/onboarding/otp");
    app.service.shop.sessions.clear();
    await me();
    await waitFor(() => expect(isAuthenticatedNow()).toBe(false));
    expect(replace).not.toHaveBeenCalled();
  });

  it("for lack of a right asks for the rights again", async () => {
    const refresh = jest.fn();
    const stop = subscribeAccessRefresh(refresh);
    app.service.next(PATH, { refuse: { status: 403, code: "PERMISSION_DENIED" } });
    await me();
    await waitFor(() => expect(refresh).toHaveBeenCalledTimes(1));
    stop();
    expect(isAuthenticatedNow()).toBe(true);
  });
});

describe("the server's address", () => {
  it.each([
    [" Shop.Example.com:8443/api// ", "https://shop.example.com:8443/api"],
    ["HTTP://user:secret@10.0.0.2:80/?q=1#x", "http://10.0.0.2"],
    ["  ", null],
    ["https://", null],
  ])("%j becomes %j", (typed, address) => {
    expect(normalizeServerUrl(typed)).toBe(address);
  });

  it("keeps the last five choices, newest first", () => {
    const recent = ["https://a", "https://b", "https://c", "https://d", "https://e"];
    const start = parseServerOverride(JSON.stringify({ url: 5, recent: [...recent, 7] }));
    expect(chooseServer(start, "https://c")).toEqual({
      url: "https://c",
      recent: ["https://c", "https://a", "https://b", "https://d", "https://e"],
    });
    expect(chooseServer(start, "https://f").recent).toEqual(["https://f", ...recent.slice(0, 4)]);
    expect(chooseServer(start, DEFAULT_API_URL)).toEqual({ url: null, recent });
  });
});
