/*
 * Runs the service on a real network port and returns the port with a way to shut down. HTTP
 * requests go either to the web build or to the service, and the WebSocket shares the same server.
 */
import type { Server } from "node:http";
import { serve } from "@hono/node-server";
import type { Service } from "./service";
import { openSocket } from "./socket";
import { webBuild } from "./web";

/**
 * The trailing slash matters: /v0/invoices is for the service, but /v0 alone is not.
 */
const isForService = (request: Request) => new URL(request.url).pathname.startsWith("/v0/");

/** Serves HTTP and the WebSocket on a port (0: any free one), and the app's web build if `webFolder` is given. */
export async function listen(service: Service, port: number, webFolder?: string) {
  const page = webFolder ? webBuild(webFolder) : undefined;
  const fetch = async (request: Request, { outgoing }: { outgoing: { destroy(): void } }) => {
    if (page && !isForService(request)) return page(request);
    try {
      return await service.fetch(request);
    } catch {
      // Dropping the connection makes a thrown error look like a network failure to the client.
      // The empty response only satisfies the return type.
      outgoing.destroy();
      return new Response(null);
    }
  };
  let sockets: ReturnType<typeof openSocket> | undefined;
  const server = await new Promise<Server>((ready, failed) => {
    const starting = serve({ fetch, port }, () => ready(starting)) as Server;
    // Rejects the promise if the server cannot start, for example on a port in use.
    starting.once("error", failed);
    sockets = openSocket(starting, service.shop);
  });
  const address = server.address();
  return {
    port: typeof address === "object" && address ? address.port : port,
    close: () =>
      new Promise<void>((closed) => {
        // WebSockets are ended first, because `closeAllConnections` does not cover upgraded
        // connections and `close` would wait for them.
        for (const socket of sockets?.clients ?? []) socket.terminate();
        server.close(() => closed());
        server.closeAllConnections();
      }),
  };
}
