import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { anything, nullable, record } from "@/core/http/shape";
import { useAuth } from "@/core/session/auth-store";
import { useSettingsStore } from "@/core/settings-store";
import type { CredentialsChange } from "./credentials";

/** The signed-in user's own account. */
export type AdminProfile = {
  superAdmin?: boolean;
  hasPassword?: boolean;
  username?: string | null;
  email?: string | null;
};

export const accountKeys = {
  profile: () => ["account", "profile"] as const,
};

export function useAdminProfile() {
  const { isAuthenticated, token } = useAuth();
  return useQuery({
    queryKey: accountKeys.profile(),
    queryFn: async () => {
      const result = await api.v0.auth.profile.get();
      return readReply(result, "دریافت اطلاعات کاربری انجام نشد", nullable(record<AdminProfile>())).payload;
    },
    enabled: isAuthenticated && Boolean(token),
  });
}

/** Whether the user may expand the assistant's steps to see the input and output of its tool calls. */
export function useCanInspectToolCalls(): boolean {
  const { data: profile } = useAdminProfile();
  const isWanted = useSettingsStore((settings) => settings.showToolDetails);
  return isWanted && profile?.superAdmin === true;
}

export function useUpdateCredentials() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async (change: CredentialsChange) => {
      const result = await api.v0.auth.credentials.post(change);
      return readReply(result, "خطا در به‌روزرسانی اطلاعات حساب", anything);
    },
    onSuccess: () => client.refetchQueries({ queryKey: accountKeys.profile() }),
    // The mutation's variables may contain passwords: do not keep them in the cache.
    gcTime: 0,
  });
}
