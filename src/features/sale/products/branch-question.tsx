/*
 * Asks for the branch of a sale, or explains why it cannot be asked yet. When the branches are
 * ready they are listed and a tap sets the branch directly, with no confirmation. In any other
 * state a notice takes their place, offering to load the branches again or to go and create one.
 */
import { useRouter } from "expo-router";
import { ScrollView } from "react-native";
import { OperationalBranchNotice } from "@/records/branches/operational-branch-notice";
import { TitledCard } from "../kit/titled-card";
import type { useSaleBranch } from "../use-sale-branch";
import { BranchRows } from "./branch-rows";

/**
 * Derived from the hook's return type, so a change to these values in useSaleBranch shows up here
 * as a type error.
 */
type BranchQuestionProps = Pick<
  ReturnType<typeof useSaleBranch>,
  "branches" | "branchId" | "setBranchId" | "branchState" | "refetchBranches"
>;

/** Shown instead of the product list and the cart until the sale has a branch. */
export function BranchQuestion(props: BranchQuestionProps) {
  const { branches, branchId, setBranchId, branchState, refetchBranches } = props;
  const router = useRouter();
  return (
    <ScrollView contentContainerClassName="px-4 pb-32">
      {branchState === "ready" ? (
        <TitledCard title="در کدام شعبه می‌فروشید؟">
          <BranchRows
            className="px-4 py-1"
            branches={branches}
            branchId={branchId}
            onPress={({ id }) => setBranchId(id)}
          />
        </TitledCard>
      ) : (
        <OperationalBranchNotice
          state={branchState}
          onRetry={() => void refetchBranches()}
          onCreateBranch={() => router.push("/branch")}
        />
      )}
    </ScrollView>
  );
}
