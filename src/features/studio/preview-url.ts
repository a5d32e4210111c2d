import { API_URL } from "@/core/http/server-address";

/** Completes the URLs of the server's own pictures, which it sends as paths only. */
export const toPreviewUrl = (address: string) => (address.startsWith("/") ? `${API_URL}${address}` : address);
