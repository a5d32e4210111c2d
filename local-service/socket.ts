import { randomUUID } from "node:crypto";
import type { Server } from "node:http";
import { WebSocketServer } from "ws";
import { liveSession, type Shop } from "./shop";

/** The app's one socket at `/ws/chat`: a signed-in client is greeted and its heartbeat answered. */
export function openSocket(server: Server, shop: Shop) {
  const sockets = new WebSocketServer({ server, path: "/ws/chat" });

  sockets.on("connection", (socket, request) => {
    const token = new URL(request.url ?? "", "http://service").searchParams.get("token") ?? "";
    const session = liveSession(shop, token);
    if (!session) return socket.close(1008, "Invalid token");

    const client = { session, send: (frame: object) => socket.send(JSON.stringify(frame)) };
    shop.clients.add(client);
    socket.on("close", () => shop.clients.delete(client));
    socket.on("message", (data) => {
      if (typeOf(String(data)) === "PING") client.send({ type: "PONG" });
    });
    client.send({ type: "CONNECTED", clientId: randomUUID() });
  });
  return sockets;
}

function typeOf(text: string): unknown {
  try {
    return (JSON.parse(text) as { type?: unknown } | null)?.type;
  } catch {
    return undefined;
  }
}
