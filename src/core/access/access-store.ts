import { create } from "zustand";
import { persist } from "zustand/middleware";
import type { PermissionKey } from "@/domain/access/permission-records";
import { isPermissionKey } from "@/domain/access/permissions";
import { GENERIC_ERROR_MESSAGE } from "../errors";
import { api } from "../http/api";
import { readReply } from "../http/reply";
import { list, record, text } from "../http/shape";
import { clearOnSwitch } from "../session/belongings";
import { persistStorage } from "../storage";

type AccessStore = {
  /** The business that the permissions belong to. */
  businessId: string | null;
  permissions: PermissionKey[] | null;
  status: "idle" | "loading" | "ready" | "error";
  refresh: (businessId: string) => Promise<void>;
  clear: () => void;
};

/** Incremented on sign-out or a change of user, to ignore late replies with the previous user's permissions. */
let session = 0;

const readRights = record<{ permissions: string[] }>({ permissions: list(text) });

/** The user's permissions in the current business, as last received from the server. */
export const useAccessStore = create<AccessStore>()(
  persist(
    (set, get) => ({
      businessId: null,
      permissions: null,
      status: "idle",

      refresh: async (businessId) => {
        if (get().businessId !== businessId) set({ businessId, permissions: null, status: "idle" });
        // While a failed first load is retried, the status stays "error", because "loading" would close the open
        // screens and lose what was typed.
        if (get().permissions || get().status !== "error") set({ status: "loading" });
        const asked = session;
        const result = await api.v0.admin.me.get();
        if (asked !== session || get().businessId !== businessId) return;
        try {
          const { permissions } = readReply(result, GENERIC_ERROR_MESSAGE, readRights).payload;
          set({ permissions: permissions.filter(isPermissionKey), status: "ready" });
        } catch {
          // Permissions from an earlier load stay in force.
          set({ status: "error" });
        }
      },

      clear: () => set({ businessId: null, permissions: null, status: "idle" }),
    }),
    {
      name: "access-storage",
      storage: persistStorage(),
      partialize: ({ businessId, permissions }) => ({ businessId, permissions }),
    },
  ),
);

clearOnSwitch("user", () => {
  session += 1;
  useAccessStore.getState().clear();
});
