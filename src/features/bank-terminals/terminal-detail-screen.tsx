/*
 * Shows one bank terminal, loaded by the id in the route, with its status, bank details and
 * connection address. The screen component owns the query and passes the loaded record to a second
 * component that only displays it. Pulling down and the retry button both call the same `refresh`.
 */
import { useLocalSearchParams, useRouter } from "expo-router";
import CreditCard from "lucide-react-native/icons/credit-card";
import Pencil from "lucide-react-native/icons/pencil";
import { View } from "react-native";
import { bankTerminalProviderName } from "@/domain/terminals/profiles";
import { type BankTerminal, bankTerminalSchema } from "@/domain/terminals/records";
import { MobileScreenHeaderActionButton } from "@/ui/header/screen-header";
import { Icon } from "@/ui/icon";
import { StatusIconTile } from "@/ui/list/status-icon-tile";
import { useRefresh } from "@/ui/list/use-refresh";
import { Text } from "@/ui/text";
import { tm } from "./kit/messages";
import { TerminalFeedback } from "./kit/terminal-feedback";
import { TerminalPage, TerminalScreenHeader } from "./kit/terminal-page";
import {
  TerminalButton,
  TerminalCard,
  TerminalInfoRow,
  TerminalSection,
  TerminalText,
} from "./kit/terminal-parts";
import { useTerminalQuery } from "./kit/use-terminal-request";
import { TERMINAL_STATUS_TEXT, terminalStatus } from "./terminal-status";

export function TerminalDetail() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const router = useRouter();
  // The reply is read with `bankTerminalSchema`, and the id in the path comes straight from the
  // route.
  const query = useTerminalQuery(`/bank-terminals/${id}`, bankTerminalSchema);
  const { isRefreshing, refresh } = useRefresh(query);
  // Undefined until a terminal has been loaded, so the edit button and the facts both wait for it.
  // An archived terminal is shown without the edit button.
  const terminal = query.data;
  // Data and error are tested separately. If a query has both, the facts stay visible together
  // with the error and the retry button.
  return (
    <View className="flex-1 bg-background">
      <TerminalScreenHeader
        title="جزئیات کارتخوان"
        action={
          terminal && !terminal.archivedAt ? (
            <MobileScreenHeaderActionButton
              accessibilityLabel={tm.edit}
              onPress={() => router.push({ pathname: "/bank-terminals/edit", params: { id } })}
            >
              <Icon as={Pencil} />
            </MobileScreenHeaderActionButton>
          ) : null
        }
      />
      <TerminalPage refreshing={isRefreshing} onRefresh={refresh}>
        <TerminalFeedback loading={query.isPending} error={query.error} />
        {terminal ? <TerminalFacts terminal={terminal} /> : null}
        {query.isError ? <TerminalButton label="تلاش مجدد" onPress={refresh} /> : null}
      </TerminalPage>
    </View>
  );
}

/**
 * Model, serial number, merchant id and the settlement fields are left out when they are null or
 * empty. The bank's terminal id keeps its row and shows a dash when it is missing.
 */
function TerminalFacts({ terminal }: { terminal: BankTerminal }) {
  // The provider, the device details and the address belong to the current revision, while the
  // name and the settlement fields belong to the terminal itself.
  const { currentRevision: revision, settlementReference, settlementNote } = terminal;
  // Worked out once, so that the icon tile and the status text cannot differ.
  const status = terminalStatus(terminal);
  // `ltr` marks values such as ids, the serial number, the host and the port, which read from left
  // to right among the Persian labels.
  return (
    <>
      <TerminalCard>
        <View className="flex-row-reverse items-center gap-3">
          <StatusIconTile icon={CreditCard} status={status} />
          <View className="min-w-0 flex-1">
            <Text accessibilityRole="header" className="font-bold text-[16px]">
              {terminal.name}
            </Text>
            <TerminalText muted>{bankTerminalProviderName(revision.provider)}</TerminalText>
          </View>
        </View>
        <TerminalInfoRow label={tm.state} value={TERMINAL_STATUS_TEXT[status]} />
        <TerminalInfoRow label={tm.bankId} value={revision.terminalId ?? "—"} ltr />
        {revision.merchantId ? (
          <TerminalInfoRow label={tm.merchantId} value={revision.merchantId} ltr />
        ) : null}
        {revision.model ? <TerminalInfoRow label={tm.model} value={revision.model} /> : null}
        {revision.serialNumber ? (
          <TerminalInfoRow label={tm.serial} value={revision.serialNumber} ltr />
        ) : null}
        {settlementReference ? (
          <TerminalInfoRow label={tm.settlementReference} value={settlementReference} />
        ) : null}
        {settlementNote ? <TerminalText muted>{settlementNote}</TerminalText> : null}
      </TerminalCard>
      <TerminalCard>
        <TerminalSection title="اطلاعات اتصال">
          <TerminalInfoRow label="آدرس IP" value={revision.host} ltr />
          <TerminalInfoRow label="پورت" value={String(revision.port)} ltr />
        </TerminalSection>
      </TerminalCard>
    </>
  );
}
