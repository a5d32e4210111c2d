import { NetworkRequestError } from "../errors";

/** The file in a reply. A phone takes a reply that broke off for a whole one: only the announced length tells. */
export async function readWholeFile(response: Response): Promise<Uint8Array<ArrayBuffer>> {
  const bytes = new Uint8Array(await response.arrayBuffer());
  // A packed reply announces its packed length.
  const isPacked = response.headers.has("content-encoding");
  const announced = Number(response.headers.get("content-length"));
  if (!isPacked && bytes.length < announced) throw new NetworkRequestError("offline");
  return bytes;
}
