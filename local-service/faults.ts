/** What a test wants to happen to a reply. The request itself is still carried out, unless `refuse` is set. */
export interface Fault {
  method?: string;
  /** Delay of the reply in milliseconds. */
  slow?: number;
  /** The connection fails after the request was carried out, so no reply arrives. */
  lost?: boolean;
  /** The reply is invalid JSON. */
  malformed?: boolean;
  /** Gets the service's own JSON reply and returns the one to send instead. */
  change?: (reply: unknown) => unknown;
  /** Rejects the request without carrying it out, with this message or these parts of the reply. */
  refuse?: string | { status?: number; code?: string; message?: string; payload?: object };
}

const JSON_TYPE = { "content-type": "application/json" };

export function createFaults() {
  const waiting: { path: string; fault: Fault }[] = [];
  let lasting: Fault | undefined;

  return {
    next: (path: string, fault: Fault) => void waiting.push({ path, fault }),
    /** Applies this fault to every request that has none from `next`, until `clear` is called. */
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
