/*
 * Shows a spinner while a terminal screen loads and a card with a readable sentence when something
 * failed. The two are independent, so both can be visible at once. The sentence itself decides
 * whether the card also offers a button to the phone's settings.
 */
import CircleAlert from "lucide-react-native/icons/circle-alert";
import { ActivityIndicator, View } from "react-native";
import { Icon } from "@/ui/icon";
import { namesPhoneSettings, openPhoneSettings } from "@/ui/phone-settings";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { tm } from "./messages";
import { terminalErrorMessage } from "./terminal-error-message";
import { TerminalButton, TerminalCard } from "./terminal-parts";

/** The loading indicator and the error message of a terminal screen. */
export function TerminalFeedback({ loading = false, error }: { loading?: boolean; error?: unknown }) {
  const { colors } = useTheme();
  // Any falsy `error`, such as null or undefined, gives an empty message, and then no card is
  // shown. Other values are translated, whether or not they are `Error` objects.
  const message = error ? terminalErrorMessage(error) : "";
  return (
    <>
      {loading ? <ActivityIndicator accessibilityLabel={tm.loading} color={colors.accent} /> : null}
      {message ? (
        <TerminalCard>
          <View accessibilityLiveRegion="polite" className="flex-row-reverse items-start gap-2">
            <Icon as={CircleAlert} color="warningText" />
            <Text selectable className="flex-1">
              {message}
            </Text>
          </View>
          {namesPhoneSettings(message) ? (
            <TerminalButton label={tm.appSettings} onPress={openPhoneSettings} />
          ) : null}
        </TerminalCard>
      ) : null}
    </>
  );
}
