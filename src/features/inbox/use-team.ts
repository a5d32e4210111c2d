import { useQuery } from "@tanstack/react-query";
import { useCallback } from "react";
import { asRecord } from "@/core/errors";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { anything } from "@/core/http/shape";
import { useAuthStore } from "@/core/session/auth-store";
import type { TeamMember } from "@/domain/inbox/records";
import { conversationsApi } from "./conversations-api";
import { conversationKeys } from "./query-keys";

const COLLEAGUE = "همکار";
const FRESH_MS = 600_000;
const NOBODY: TeamMember[] = [];

/** Returns a colleague's name, "شما" for the user's own id, or "همکار" if the name is not known. */
export type NameOf = (adminId: number | null | undefined) => string;

export function useTeam(): { members: TeamMember[]; nameOf: NameOf } {
  const myAdminId = useAuthStore(({ user }) => user?.id);
  const { data: members = NOBODY } = useQuery({
    queryKey: conversationKeys.assignees,
    queryFn: fetchTeam,
    staleTime: FRESH_MS,
    retry: false,
  });
  const nameOf = useCallback<NameOf>(
    (adminId) => {
      if (adminId === null || adminId === undefined) return COLLEAGUE;
      if (adminId === myAdminId) return "شما";
      return members.find(({ id }) => id === adminId)?.name ?? COLLEAGUE;
    },
    [members, myAdminId],
  );
  return { members, nameOf };
}

async function fetchTeam(): Promise<TeamMember[]> {
  const assignees = await conversationsApi.assignees().catch(() => null);
  if (!assignees) return fetchAdmins();
  return assignees.map(({ adminId, name, avatarUrl }) => ({
    id: adminId,
    name: name || COLLEAGUE,
    avatarUrl,
  }));
}

/** The fallback if the list of staff who may reply fails to load, or does not exist in an older service. */
async function fetchAdmins(): Promise<TeamMember[]> {
  // A failure must throw, because an empty list would replace the cached team.
  const admins = readReply(await api.v0.admins.get(), "", anything).payload;
  if (!Array.isArray(admins)) return [];
  return admins.flatMap((admin: unknown) => {
    const { id, adminId, firstName, lastName, username, mobile } = asRecord(admin) ?? {};
    const ownId = [id, adminId].find((value) => typeof value === "number");
    const fullName = [firstName, lastName].filter(Boolean).join(" ").trim();
    return ownId === undefined
      ? []
      : [{ id: ownId as number, name: String(fullName || username || mobile || COLLEAGUE) }];
  });
}
