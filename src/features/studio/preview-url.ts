import { API_URL } from "@/core/http/server-address";

/** The server names its own pictures by their path alone. */
export const toPreviewUrl = (address: string) => (address.startsWith("/") ? `${API_URL}${address}` : address);
