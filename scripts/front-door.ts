import { createServer, type IncomingMessage, request, type Server } from "node:http";
import { request as secureRequest } from "node:https";
import type { AddressInfo } from "node:net";
import type { Duplex } from "node:stream";

const listenOn = (server: Server, port: number) =>
  new Promise<number>((resolve, reject) => {
    server.once("error", reject);
    server.listen(port, () => resolve((server.address() as AddressInfo).port));
  });

export async function freePort() {
  const server = createServer();
  const port = await listenOn(server, 0);
  await new Promise((closed) => server.close(closed));
  return port;
}

/**
 * Starts a proxy with one URL for the app and its service, because in a browser the app sends requests to the page's
 * origin. Requests under /v0 and /ws go to the service, all others to Metro.
 */
export async function openFrontDoor(options: { app: string; service: string; port?: number }) {
  const forward = ({ url = "/", method, headers }: IncomingMessage) => {
    const address = new URL((/^\/(v0|ws)\//.test(url) ? options.service : options.app) + url);
    const send = address.protocol === "https:" ? secureRequest : request;
    // A hosted service only accepts its own host name. The local one needs the host name that the browser uses, for the
    // URLs of its files.
    const host = address.hostname === "localhost" ? headers.host : address.host;
    // Replaces the origin of the app's page with the service's own. A hosted service may reject any other, since the
    // app on phones sends none.
    const isOwnPage = headers.origin === `http://${headers.host}`;
    const origin = isOwnPage && { origin: `${address.protocol}//${host}` };
    return send(address, { method, headers: { ...headers, host, ...origin } });
  };
  const server = createServer((incoming, reply) => {
    const onward = forward(incoming);
    onward.on("response", (answer) => {
      reply.writeHead(answer.statusCode ?? 502, answer.headers);
      answer.pipe(reply);
    });
    onward.on("error", () => reply.destroy());
    reply.on("close", () => onward.destroy());
    incoming.pipe(onward);
  });
  server.on("upgrade", (incoming: IncomingMessage, socket: Duplex) => {
    const onward = forward(incoming);
    onward.on("upgrade", (answer, other, head) => {
      const headers = Object.entries(answer.headers).map(([name, value]) => `${name}: ${value}\r\n`);
      socket.write(`HTTP/1.1 101 Switching Protocols\r\n${headers.join("")}\r\n`);
      // The service's first message often arrives together with its response to the upgrade, and is then in `head`.
      socket.write(head);
      other.pipe(socket).pipe(other);
      other.on("error", () => socket.destroy());
      socket.on("error", () => other.destroy());
    });
    onward.on("response", () => socket.destroy());
    onward.on("error", () => socket.destroy());
    onward.end();
  });
  const port = await listenOn(server, options.port ?? 0);
  return {
    address: `http://localhost:${port}`,
    close: () => {
      server.close();
      server.closeAllConnections();
    },
  };
}
