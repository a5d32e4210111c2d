import type { ImageSource } from "expo-image";
import { useEffect, useState } from "react";
import { getAuthHeaders } from "@/core/http/authorized-fetch";
import { API_URL } from "@/core/http/server-address";

/**
 * A picture that only signed-in users may see. Null without a `path` or a session token, and while the token is being
 * read.
 */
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

  // Ignore the picture of a previous path: a receipt's picture must never appear with another receipt's amount.
  return found && found.path === path ? found.source : null;
}
