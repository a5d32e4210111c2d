import { useQueryClient } from "@tanstack/react-query";
import { useLocalSearchParams } from "expo-router";
import { useEffect, useRef } from "react";
import { haptic } from "@/ui/haptic";
import { useShopStartIntake, useShopStartState } from "../api";
import { intakeOutcome } from "./intake-outcome";

/** What became of the photos: of those in the address, else of the latest ones. */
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

/** Lists and counts on other screens are older than the products made here. */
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
