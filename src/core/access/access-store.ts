import { create } from "zustand";
import { persist } from "zustand/middleware";
import type { PermissionKey } from "@/domain/access/permission-records";
import { isPermissionKey } from "@/domain/access/permissions";
import { asRecord } from "../errors";
import { api } from "../http/api";
import { endsWith } from "../session/belongings";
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

/** What the user may do in the current business, as the server last said. */
export const useAccessStore = create<AccessStore>()(
  persist(
    (set, get) => ({
      businessId: null,
      permissions: null,
      status: "idle",

      refresh: async (businessId) => {
        if (get().businessId !== businessId) set({ businessId, permissions: null });
        set({ status: "loading" });
        const asked = session;
        const { data } = await api.v0.admin.me.get();
        if (asked !== session || get().businessId !== businessId) return;
        const reply = asRecord(data);
        const keys = asRecord(reply?.payload)?.permissions;
        // After a failure the list that is held stays in force.
        if (reply?.success === false || !Array.isArray(keys)) set({ status: "error" });
        else set({ permissions: keys.filter(isPermissionKey), status: "ready" });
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

endsWith("user", () => {
  session += 1;
  useAccessStore.getState().clear();
});
