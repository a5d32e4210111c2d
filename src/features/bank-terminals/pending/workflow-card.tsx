/*
 * Presents an unfinished checkout with two ways forward: resume it on the checkout screen, or open
 * a section to check and cancel its stored payments one by one. The card changes nothing itself;
 * it navigates, or leaves the work to the recovery list.
 */
import { useRouter } from "expo-router";
import Receipt from "lucide-react-native/icons/receipt";
import { View } from "react-native";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { tm } from "../kit/messages";
import { terminalStateLabel } from "../kit/state-labels";
import { TerminalButton, TerminalCard, TerminalSection, TerminalText } from "../kit/terminal-parts";
import type { TerminalCheckoutWorkflow } from "../service-context";
import { LocalAttemptRecovery } from "./local-attempt-recovery";

/**
 * `serverAttemptIds` is only handed down, so that the recovery list can skip payments shown
 * elsewhere on the screen.
 */
type WorkflowCardProps = { workflow: TerminalCheckoutWorkflow; serverAttemptIds: readonly string[] };

/** A checkout that this phone began and has not finished. */
export function WorkflowCard({ workflow, serverAttemptIds }: WorkflowCardProps) {
  const router = useRouter();
  const { id, state, request } = workflow;
  // Passes the workflow id so that the existing checkout can be picked up. The branch id becomes a
  // string because route parameters travel as text.
  const resume = () =>
    router.push({
      pathname: "/bank-terminals/checkout",
      params: { workflowId: id, branchId: String(request.branchId) },
    });
  return (
    <TerminalCard>
      <View className="flex-row-reverse items-center gap-3">
        <View className="size-10 items-center justify-center rounded-xl bg-accent-soft">
          <Icon as={Receipt} color="accentSoftForeground" />
        </View>
        <View className="min-w-0 flex-1">
          <Text className="font-medium">دریافت ناتمام روی این گوشی</Text>
          <TerminalText muted>{terminalStateLabel(state)}</TerminalText>
        </View>
      </View>
      <TerminalButton primary label={tm.resume} onPress={resume} />
      <TerminalSection title="بررسی دریافت‌های ذخیره‌شده" collapsible>
        <LocalAttemptRecovery workflow={workflow} serverAttemptIds={serverAttemptIds} />
      </TerminalSection>
    </TerminalCard>
  );
}
