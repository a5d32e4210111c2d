/*
 * Draws one terminal of the list as a card that opens its detail screen. The status is worked out
 * once and used for both the icon tile and the spoken label, so the two agree. The row passes just
 * the id to the detail route, not the terminal itself.
 */
import { useRouter } from "expo-router";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import CreditCard from "lucide-react-native/icons/credit-card";
import { View } from "react-native";
import { bankTerminalProviderName } from "@/domain/terminals/profiles";
import type { BankTerminal } from "@/domain/terminals/records";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { Icon } from "@/ui/icon";
import { StatusIconTile } from "@/ui/list/status-icon-tile";
import { Ltr } from "@/ui/ltr";
import { Text } from "@/ui/text";
import { TERMINAL_STATUS_TEXT, terminalStatus } from "../terminal-status";

/**
 * `branchName` is missing while the branches are loading, or when the terminal's branch is not
 * among them.
 */
type BankTerminalRowProps = { terminal: BankTerminal; branchName?: string };

export function BankTerminalRow({ terminal, branchName }: BankTerminalRowProps) {
  const router = useRouter();
  const { id, name, currentRevision } = terminal;
  const status = terminalStatus(terminal);
  // Dropping missing names before the join avoids a dangling dot: a provider without a branch name
  // gives the provider alone, not "provider · ".
  const place = [bankTerminalProviderName(currentRevision.provider), branchName].filter(Boolean);
  // The address is in `Ltr`, so that host and port keep their order within the right-to-left card.
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={`${name}، ${TERMINAL_STATUS_TEXT[status]}، مشاهده جزئیات`}
      onPress={() => router.push({ pathname: "/bank-terminals/detail", params: { id } })}
      className="flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface p-3"
    >
      <StatusIconTile icon={CreditCard} status={status} />
      <View className="min-w-0 flex-1 gap-0.5">
        <Text numberOfLines={1} className="font-medium">
          {name}
        </Text>
        <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
          {place.join(" · ")}
        </Text>
        <Ltr numberOfLines={1} className="text-[12px] text-muted-foreground">
          {`${currentRevision.host}:${currentRevision.port}`}
        </Ltr>
      </View>
      <Icon as={ChevronLeft} color="mutedForeground" />
    </AnimatedPressable>
  );
}
