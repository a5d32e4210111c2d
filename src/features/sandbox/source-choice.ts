/*
 * Holds the picked source type and category as local state, loads the category list, and derives
 * from both the `source` to build from. Nothing derived is stored, so a new list or shop trade
 * changes the result on the next render.
 */
import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { onboardingService } from "@/core/session/onboarding-service";
import { getStoredAuthToken } from "@/core/session/token-storage";
import { pickSourceCategory, type SandboxSource, sandboxSourceOf } from "@/domain/sandbox/sandbox-model";

/** The user's choice of what to build a practice copy from. The default is the sample data of the shop's own trade. */
export function useSandboxSourceChoice(storeCategory: string | null | undefined) {
  const [type, setType] = useState<SandboxSource["type"]>("trade");
  const [categoryId, setCategoryId] = useState<string | null>(null);
  const list = useQuery({
    queryKey: ["onboarding", "business-categories"],
    queryFn: async () => {
      const token = await getStoredAuthToken();
      // Throwing turns a missing token into a failed query, which callers see as `failed` and can
      // repeat with `retry`.
      if (!token) throw new Error("دریافت دسته‌ها انجام نشد");
      return onboardingService.listBusinessCategories(token);
    },
    staleTime: 5 * 60_000,
  });
  // Before the first load this is an empty list, not undefined.
  const categories = list.data ?? [];
  const category = pickSourceCategory(categories, categoryId, storeCategory);
  return {
    type,
    setType,
    categories,
    loading: list.isPending,
    failed: list.isError,
    retry: () => void list.refetch(),
    category,
    setCategoryId,
    source: sandboxSourceOf(type, category, storeCategory),
  };
}

export type SandboxSourceChoice = ReturnType<typeof useSandboxSourceChoice>;
