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

/** Grows when a user has gone: a reply that was asked for before speaks of their rights. */
let session = 0;

const readRights = record<{ permissions: string[] }>({ permissions: list(text) });

/** What the user may do in the current business, as the server last said. */
export const useAccessStore = create<AccessStore>()(
  persist(
    (set, get) => ({
      businessId: null,
      permissions: null,
      status: "idle",

      refresh: async (businessId) => {
        if (get().businessId !== businessId) set({ businessId, permissions: null, status: "idle" });
        // Without an answer the screens are open: they, and what is typed there, stay while it is asked for again.
        if (get().permissions || get().status !== "error") set({ status: "loading" });
        const asked = session;
        const result = await api.v0.admin.me.get();
        if (asked !== session || get().businessId !== businessId) return;
        try {
          const { permissions } = readReply(result, GENERIC_ERROR_MESSAGE, readRights).payload;
          set({ permissions: permissions.filter(isPermissionKey), status: "ready" });
        } catch {
          // The list that is held stays in force.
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
