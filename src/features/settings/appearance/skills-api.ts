/*
 * Loads the assistant's skills from the server as a cached query. The request waits until the user
 * is signed in, has a current business and may use the chat.
 */
import { useQuery } from "@tanstack/react-query";
import { useCan } from "@/core/access/permission-checks";
import { GENERIC_ERROR_MESSAGE } from "@/core/errors";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { rows } from "@/core/http/shape";
import { useAuth } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";

/** Something that the assistant can do. */
export type Skill = {
  code: string;
  name: string;
  category?: { name: string } | null;
  description?: string | null;
  /** Switched on for the service as a whole. */
  isActive: boolean;
  /** The business may use it. */
  isGranted: boolean;
  /** Switched on for the business. */
  isEnabled: boolean;
};

type SkillOptions = { includeInactive?: boolean };

/**
 * Every list key starts with the `all` key, so invalidating `all` reaches the lists of all
 * options.
 */
export const skillsKeys = {
  all: ["skills"] as const,
  // The options are part of the key, so lists with and without inactive skills are cached apart.
  list: (options: SkillOptions = {}) => ["skills", "list", options] as const,
};

export function useSkills(options?: SkillOptions) {
  const { isAuthenticated } = useAuth();
  const hasBusiness = useBusinessStore((state) => state.currentBusinessId !== null);
  const mayChat = useCan("chat.use");
  return useQuery({
    queryKey: skillsKeys.list(options),
    queryFn: async () => {
      // The parameter is sent only when it is on; false and undefined make the same request.
      const query = options?.includeInactive ? { includeInactive: "true" } : undefined;
      return readReply(await api.v0.skills.get({ query }), GENERIC_ERROR_MESSAGE, rows<Skill>()).payload;
    },
    enabled: isAuthenticated && hasBusiness && mayChat,
  });
}
