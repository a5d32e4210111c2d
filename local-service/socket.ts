/*
 * Connects signed-in clients to the assistant. `openSocket` handles the network side, while
 * `openClient` needs only an address and a `send` function, so it also works without a real
 * socket. Incoming text is parsed, pings are answered directly, and other frames go to `hear`.
 */
import { randomUUID } from "node:crypto";
import type { Server } from "node:http";
import { WebSocketServer } from "ws";
import type { ClientFrame } from "@/domain/assistant/frames";
import { hear } from "./assistant/conversation";
import { liveSession, type Shop, type SocketClient } from "./shop";

interface Connection {
  receive(text: string): void;
  leave(): void;
}

/** Connects a client and sends it a greeting. Returns null if the token in its URL has no valid session. */
export function openClient(shop: Shop, address: string, send: (frame: object) => void): Connection | null {
  // `new URL` throws on a relative address, so callers pass a full one.
  const session = liveSession(shop, new URL(address).searchParams.get("token") ?? "");
  if (!session) return null;
  const client: SocketClient = { session, address, send };
  shop.clients.add(client);
  send({ type: "CONNECTED", clientId: randomUUID() });
  return {
    receive(text) {
      const frame = readFrame(text);
      // Looked up for each frame, because the session can move to another business while
      // connected. Without a business, pings still get an answer and other frames are dropped.
      const business = shop.businesses.find(({ id }) => id === session.businessId);
      if (frame?.type === "PING") send({ type: "PONG" });
      else if (frame && business) hear({ shop, business }, client, frame);
    },
    leave: () => shop.clients.delete(client),
  };
}

/** Serves the app's only WebSocket, at `/ws/chat`. */
export function openSocket(server: Server, shop: Shop) {
  const sockets = new WebSocketServer({ server, path: "/ws/chat" });
  sockets.on("connection", (socket, { url = "", headers }) => {
    // The request URL holds only the path and query, so the host header completes it.
    const address = new URL(url, `http://${headers.host}`).href;
    const connection = openClient(shop, address, (frame) => socket.send(JSON.stringify(frame)));
    // 1008 is the WebSocket close code for a policy violation.
    if (!connection) return socket.close(1008, "Invalid token");
    socket.on("message", (data) => connection.receive(String(data)));
    socket.on("close", connection.leave);
  });
  return sockets;
}

function readFrame(text: string): ClientFrame | undefined {
  try {
    const frame: unknown = JSON.parse(text);
    // `5` and `null` are valid JSON but not frames, so they are ignored like malformed text.
    return typeof frame === "object" && frame !== null ? (frame as ClientFrame) : undefined;
  } catch {
    return undefined;
  }
}
