import { usePermissions } from "@/core/access/permission-checks";
import { useAuthStore } from "@/core/session/auth-store";

/** The user's permissions in the inbox. If they could not be loaded, all are granted here and the server decides. */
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
