import { API_URL } from "@/core/http/server-address";

/** Adds the server's address if the URL is only a path, as the server sends it for its own pictures. */
export const toPreviewUrl = (address: string) => (address.startsWith("/") ? `${API_URL}${address}` : address);
