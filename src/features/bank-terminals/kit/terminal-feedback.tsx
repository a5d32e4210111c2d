import CircleAlert from "lucide-react-native/icons/circle-alert";
import { ActivityIndicator, Linking, View } from "react-native";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { tm } from "./messages";
import { terminalErrorMessage, terminalFailureText } from "./terminal-error-message";
import { TerminalButton, TerminalCard } from "./terminal-parts";

/** What a terminal screen is waiting for, and what went wrong. */
export function TerminalFeedback({ loading = false, error }: { loading?: boolean; error?: unknown }) {
  const { colors } = useTheme();
  return (
    <>
      {loading ? <ActivityIndicator accessibilityLabel={tm.loading} color={colors.accent} /> : null}
      {error ? (
        <TerminalCard>
          <View accessibilityLiveRegion="polite" className="flex-row-reverse items-start gap-2">
            <Icon as={CircleAlert} color="warningText" />
            <Text selectable className="flex-1">
              {terminalErrorMessage(error)}
            </Text>
          </View>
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
