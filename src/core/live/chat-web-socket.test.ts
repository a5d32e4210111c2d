/*
 * Runs the shared `chatWebSocket` over a network that can be switched dead and checks when it
 * abandons a silent connection. Fake timers drive its ping, confirmation and reconnect delays, and
 * `onConnect` calls or `isConnected` reveal the outcome. Signing in comes first, because `connect`
 * fails without a stored token.
 */
import { connectSockets } from "../../../test/chat-socket";
import { startService } from "../../../test/service";
import { chatWebSocket } from "./chat-web-socket";

const { service, signIn } = startService();
const network = connectSockets(service);

afterEach(() => {
  chatWebSocket.disconnect();
  network.isDead = false;
  jest.useRealTimers();
});

type Line = { isDead?: boolean; answersPings?: boolean; sleep?: number };

test.each<[string, Line, number]>([
  ["that died without a word is left for another", { isDead: true }, 2],
  ["whose service never answers a ping is kept", { answersPings: false }, 1],
  ["is kept by a phone that slept before it read the answer", { isDead: true, sleep: 600_000 }, 1],
])("a connection %s", async (_, { isDead = false, answersPings = true, sleep = 0 }, connections) => {
  await signIn("owner");
  jest.useFakeTimers();
  jest.spyOn(console, "log").mockImplementation(() => {});
  network.carry = (frame) => (frame.type === "PONG" && !answersPings ? [] : [frame]);
  const connected = jest.fn();
  chatWebSocket.onConnect(connected);
  await chatWebSocket.connect();
  // Leaves time for the first PONG, without which silence never closes a confirmed socket.
  await jest.advanceTimersByTimeAsync(1000);

  network.isDead = isDead;
  document.dispatchEvent(new Event("visibilitychange"));
  // Moves the clock without firing timers: the answer check then sees 615,000 ms elapsed, over its
  // 16,000 ms limit, and keeps the socket.
  jest.setSystemTime(Date.now() + sleep);
  await jest.advanceTimersByTimeAsync(15_000);
  network.isDead = false;
  await jest.advanceTimersByTimeAsync(60_000);
  expect(connected).toHaveBeenCalledTimes(connections);
});

test("a connection that dies before the service confirms it is left for another", async () => {
  await signIn("owner");
  jest.useFakeTimers();
  jest.spyOn(console, "log").mockImplementation(() => {});
  jest.spyOn(console, "warn").mockImplementation(() => {});
  network.isDead = true;
  chatWebSocket.connect().catch(() => {});
  // Confirmation expires at 10,000 ms and the reconnect follows 1000 to 1499 ms later, so the
  // network is back by then.
  await jest.advanceTimersByTimeAsync(10_500);
  network.isDead = false;
  await jest.advanceTimersByTimeAsync(2000);
  expect(chatWebSocket.isConnected).toBe(true);
});
