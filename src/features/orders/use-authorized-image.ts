import type { ImageSource } from "expo-image";
import { useEffect, useState } from "react";
import { getAuthHeaders } from "@/core/http/authorized-fetch";
import { API_URL } from "@/core/http/server-address";

/** A picture that the service shows to signed-in users only. There is none while its headers are being read. */
export function useAuthorizedImage(path: string | null): ImageSource | null {
  const [found, setFound] = useState<{ path: string; source: ImageSource | null }>();

  useEffect(() => {
    if (!path) return;
    let isWanted = true;
    getAuthHeaders()
      .catch(() => ({}))
      .then((headers: Record<string, string>) => {
        if (!isWanted) return;
        setFound({ path, source: headers.Authorization ? { uri: `${API_URL}${path}`, headers } : null });
      });
    return () => {
      isWanted = false;
    };
  }, [path]);

  // The picture of one receipt must never stand under the amount of another.
  return found && found.path === path ? found.source : null;
}
