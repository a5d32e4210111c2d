/*
 * Keeps the outcome of one connection test in `answer` and shows it under the button. A press
 * clears the old answer, gets the service for the terminal's business and branch, and stores the
 * status that the probe returns. If either call throws, `answer` stays undefined, so the row with
 * the check mark is not drawn.
 */
import CircleCheck from "lucide-react-native/icons/circle-check";
import { useState } from "react";
import { View } from "react-native";
import type { BankTerminal } from "@/domain/terminals/records";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { getTerminalServiceAt } from "../context";
import { terminalStateLabel } from "../kit/state-labels";
import { TerminalFeedback } from "../kit/terminal-feedback";
import { TerminalButton } from "../kit/terminal-parts";
import { useTerminalAction } from "../kit/use-terminal-request";

/** A button that tests the connection from this phone to the terminal and shows whether it identified itself. */
export function TerminalProbe({ terminal }: { terminal: BankTerminal }) {
  const { busy, error, run } = useTerminalAction();
  const [answer, setAnswer] = useState<string>();
  const probe = () =>
    run(async () => {
      setAnswer(undefined);
      const service = await getTerminalServiceAt(terminal.businessId, terminal.branchId);
      const { status } = await service.probe(terminal);
      // Only this status gets another key for its label; "CONNECTED_ONLY", for example, goes to
      // `terminalStateLabel` unchanged and gets the same icon.
      setAnswer(status === "IDENTITY_VERIFIED" ? "IDENTITY_OBSERVED" : status);
    });
  return (
    <>
      <TerminalButton label="بررسی اتصال" disabled={busy} onPress={probe} />
      <TerminalFeedback loading={busy} error={error} />
      {answer ? (
        <View accessibilityLiveRegion="polite" className="flex-row-reverse items-center gap-2">
          <Icon as={CircleCheck} color="success" />
          <Text className="flex-1">{terminalStateLabel(answer)}</Text>
        </View>
      ) : null}
    </>
  );
}
