import { usePermissions } from "@/core/access/permission-checks";
import { useAuthStore } from "@/core/session/auth-store";

/** What the user may do in the inbox. Where the rights could not be fetched, the server decides. */
export function useInboxAccess() {
  const { ready, unknown, can } = usePermissions();
  const myAdminId = useAuthStore(({ user }) => user?.id ?? null);
  return {
    ready: ready || unknown,
    myAdminId,
    canView: unknown || can("conversations.view"),
    canReply: unknown || can("conversations.reply"),
    canAssign: unknown || can("conversations.assign"),
  };
}
