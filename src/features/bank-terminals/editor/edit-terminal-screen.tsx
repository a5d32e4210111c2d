import { useLocalSearchParams } from "expo-router";
import { View } from "react-native";
import { bankTerminalSchema } from "@/domain/terminals/records";
import { FormPageHeader } from "@/ui/form/form-page-header";
import { MobileScreenHeaderCloseAction } from "@/ui/header/screen-header";
import { useSafeBack } from "@/ui/use-safe-back";
import { tm } from "../kit/messages";
import { TerminalFeedback } from "../kit/terminal-feedback";
import { TerminalPage } from "../kit/terminal-page";
import { TerminalButton } from "../kit/terminal-parts";
import { useTerminalQuery } from "../kit/use-terminal-request";
import { TerminalEditor } from "./terminal-editor";

/** Edits the terminal with the route's `id`. Without an `id`, registers a new one. */
export function EditTerminalScreen() {
  const { id } = useLocalSearchParams<{ id?: string }>();
  const close = useSafeBack("/bank-terminals");
  const query = useTerminalQuery(`/bank-terminals/${id}`, bankTerminalSchema, Boolean(id));
  if (!id || query.data) return <TerminalEditor key={id ?? "new"} terminal={id ? query.data : undefined} />;
  return (
    <View className="flex-1 bg-background">
      <FormPageHeader
        title={tm.edit}
        secondaryAction={<MobileScreenHeaderCloseAction accessibilityLabel={tm.close} onPress={close} />}
      />
      <TerminalPage>
        <TerminalFeedback loading={query.isFetching} error={query.error} />
        {query.isError ? <TerminalButton label={tm.retry} onPress={() => query.refetch()} /> : null}
      </TerminalPage>
    </View>
  );
}
