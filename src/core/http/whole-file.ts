import { NetworkRequestError } from "../errors";

/** Returns the file in a response. Phones report no error for a truncated file, so its length is checked here. */
export async function readWholeFile(response: Response): Promise<Uint8Array<ArrayBuffer>> {
  const bytes = new Uint8Array(await response.arrayBuffer());
  // The `content-length` of a compressed response is its compressed size, so the lengths cannot be compared.
  const isPacked = response.headers.has("content-encoding");
  const announced = Number(response.headers.get("content-length"));
  if (!isPacked && bytes.length < announced) throw new NetworkRequestError("offline");
  return bytes;
}
