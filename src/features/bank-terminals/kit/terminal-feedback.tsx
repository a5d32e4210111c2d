import { ActivityIndicator, Linking } from "react-native";
import { useTheme } from "@/ui/use-theme";
import { tm } from "./messages";
import { terminalErrorMessage, terminalFailureText } from "./terminal-error-message";
import { TerminalButton, TerminalCard, TerminalText } from "./terminal-parts";

/** What a terminal screen is waiting for, and what went wrong. */
export function TerminalFeedback({ loading = false, error }: { loading?: boolean; error?: unknown }) {
  const { colors } = useTheme();
  return (
    <>
      {loading ? <ActivityIndicator accessibilityLabel={tm.loading} color={colors.accent} /> : null}
      {error ? (
        <TerminalCard>
          <TerminalText>{terminalErrorMessage(error)}</TerminalText>
          {terminalFailureText(error).includes("LOCAL_NETWORK_PERMISSION_DENIED") ? (
            <TerminalButton
              label={tm.appSettings}
              onPress={() => {
                Linking.openSettings().catch(() => {});
              }}
            />
          ) : null}
        </TerminalCard>
      ) : null}
    </>
  );
}
