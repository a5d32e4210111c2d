/*
 * Loads how far a shop's setup has come and how its intake is doing, and polls while the server is
 * still working on them. Each query decides after every result whether to go on, so polling ends
 * by itself. `useShopStartPhase` reduces the state to before or after publishing.
 */
import { useQuery } from "@tanstack/react-query";
import { useBusinessId } from "@/core/session/business-store";
import { useCurrentBusiness } from "@/core/session/current-business";
import { isSandboxBusiness } from "@/domain/sandbox/businesses";
import { isShopStartIntakeActive } from "@/domain/storefront/intake-active";
import { readShopStartState } from "./landing-decision";
import { isShopStartIntakeReading, type ShopStartState } from "./records";
import { shopStartApi } from "./shop-start-api";

export const SHOP_START_POLL_MS = 2000;
const FAILED_INTAKE_POLL_MS = 5000;

export const shopStartKeys = {
  all: ["shop-start"] as const,
  // The business id keeps the states of different businesses in separate cache entries.
  state: (businessId: string | null) => ["shop-start", "state", businessId] as const,
  intake: (intakeId: string | null) => ["shop-start", "intake", intakeId] as const,
};

export function useShopStartState({ enabled = true }: { enabled?: boolean } = {}) {
  const businessId = useBusinessId();
  return useQuery({
    queryKey: shopStartKeys.state(businessId),
    queryFn: ({ signal }) => readShopStartState(signal),
    enabled: enabled && businessId !== null,
    staleTime: 30000,
    retry: 1,
    // Polls every 2 seconds while building, publishing or reading the intake; in other states, or
    // before any data, it returns false and stops.
    refetchInterval: ({ state: { data } }) =>
      data?.stage === "building" || data?.stage === "publishing" || isShopStartIntakeReading(data?.intake)
        ? SHOP_START_POLL_MS
        : false,
  });
}

export function useShopStartIntake(intakeId: string | null) {
  return useQuery({
    queryKey: shopStartKeys.intake(intakeId),
    queryFn: ({ signal }) => shopStartApi.intake(intakeId ?? "", signal),
    enabled: Boolean(intakeId),
    retry: 1,
    refetchInterval: ({ state }) => {
      // With no data at all, a failure is tried again every 5 seconds. If earlier data exists, the
      // next line judges by that instead: an active intake is polled every 2 seconds, an inactive
      // one no more.
      if (state.status === "error" && !state.data) return FAILED_INTAKE_POLL_MS;
      return state.data && !isShopStartIntakeActive(state.data) ? false : SHOP_START_POLL_MS;
    },
  });
}

type ShopStartPhase = "before" | "after" | "unknown";
const BEFORE_PUBLISHING = new Set(["building", "site", "publishing"]);

/**
 * Stages outside the set count as published, so a new stage that precedes publishing must be added
 * there.
 */
export const shopStartPhaseOf = (state: ShopStartState): ShopStartPhase =>
  BEFORE_PUBLISHING.has(state.stage) ? "before" : "after";

/**
 * Whether the shop is not yet published ("before") or published ("after"); "unknown" until its state has loaded. A shop
 * without an active practice copy counts as published, without a request.
 */
export function useShopStartPhase(): ShopStartPhase {
  const business = useCurrentBusiness();
  const asked = isSandboxBusiness(business) || business?.currentSandbox?.active === true;
  const { data } = useShopStartState({ enabled: asked });
  if (!asked) return "after";
  return data ? shopStartPhaseOf(data) : "unknown";
}
