/** What a test wants to happen to the next reply; the request itself is carried out unless it is refused. */
export interface Fault {
  method?: string;
  /** Milliseconds before the reply leaves. */
  slow?: number;
  /** The connection breaks after the request was carried out. */
  lost?: boolean;
  /** The reply is no readable JSON. */
  malformed?: boolean;
  /** Another reply in place of the service's own. */
  change?: (reply: unknown) => unknown;
  /** The request is turned down without being carried out: a message, or the whole reply. */
  refuse?: string | { status?: number; code?: string; message?: string; payload?: object };
}

const JSON_TYPE = { "content-type": "application/json" };

export function createFaults() {
  const waiting: { path: string; fault: Fault }[] = [];
  let lasting: Fault | undefined;

  return {
    next: (path: string, fault: Fault) => void waiting.push({ path, fault }),
    /** What happens to every other reply from now on. */
    always: (fault: Fault) => {
      lasting = fault;
    },
    clear: () => {
      waiting.splice(0);
      lasting = undefined;
    },
    take(request: Request): Fault | undefined {
      const { pathname } = new URL(request.url);
      const index = waiting.findIndex(
        ({ path, fault }) => path === pathname && (fault.method ?? request.method) === request.method,
      );
      return index < 0 ? lasting : waiting.splice(index, 1)[0].fault;
    },
  };
}

export async function replyWithFault(fault: Fault, answer: () => Promise<Response>): Promise<Response> {
  const response = fault.refuse ? refusal(fault.refuse) : await answer();
  if (fault.slow) await new Promise((done) => setTimeout(done, fault.slow));
  if (fault.lost) throw new TypeError("fetch failed");
  const { status, headers } = response;
  if (fault.malformed) return new Response('{"success": tru', { status, headers: JSON_TYPE });
  const isJson = headers.get("content-type")?.includes("json");
  return fault.change && isJson ? Response.json(fault.change(await response.json()), { status }) : response;
}

function refusal(refuse: NonNullable<Fault["refuse"]>) {
  const {
    status = 400,
    code = "REFUSED",
    message = "این کار انجام نشد",
    payload = null,
  } = typeof refuse === "string" ? { message: refuse } : refuse;
  return Response.json({ success: false, payload, message, error: code, code }, { status });
}
