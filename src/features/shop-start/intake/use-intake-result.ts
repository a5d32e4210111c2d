import { useQueryClient } from "@tanstack/react-query";
import { useLocalSearchParams } from "expo-router";
import { useEffect, useRef } from "react";
import { haptic } from "@/ui/haptic";
import { useShopStartIntake, useShopStartState } from "../api";
import { intakeOutcome } from "./intake-outcome";

/** Returns the result of the intake in the route parameter `intakeId`, or else of the shop's latest intake. */
export function useIntakeResult() {
  const params = useLocalSearchParams<{ intakeId?: string | string[] }>();
  const state = useShopStartState();
  const named = typeof params.intakeId === "string" ? params.intakeId : "";
  const intakeId = named || (state.data?.intake?.id ?? null);
  const intake = useShopStartIntake(intakeId);
  const hasFailed = intake.isError || (!intakeId && !state.isPending);
  const outcome = intakeOutcome(intake.data, hasFailed);
  useNewProductsEverywhere(outcome);
  return {
    intake: intake.data,
    outcome,
    isConnected: Boolean(state.data?.handoff?.connectedAt),
    isFetching: intake.isFetching || state.isFetching,
    retry: () => void (intakeId ? intake.refetch() : state.refetch()),
  };
}

/** Refetches the lists and counts of other screens once the intake is finished, because they lack the new products. */
function useNewProductsEverywhere(outcome: ReturnType<typeof intakeOutcome>) {
  const client = useQueryClient();
  const isDone = useRef(false);
  useEffect(() => {
    if (isDone.current || (outcome !== "made" && outcome !== "nothing")) return;
    isDone.current = true;
    if (outcome === "made") haptic.success();
    void client.invalidateQueries({ predicate: ({ queryKey }) => queryKey[1] !== "intake" });
  }, [client, outcome]);
}
