import { useLocalSearchParams } from "expo-router";
import Receipt from "lucide-react-native/icons/receipt";
import { View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import type { ChequeRecord } from "@/domain/accounting/records";
import { useRefresh } from "@/ui/list/use-refresh";
import { FinanceBackHeader } from "../../kit/back-header";
import { FinanceRecordPage } from "../../kit/record-page";
import { useCheque } from "./api";
import { ChequeActions } from "./cheque-actions";
import { ChequeDetails } from "./cheque-details";
import { ChequeHero } from "./cheque-hero";
import { ChequeHistory } from "./cheque-history";

export function ChequeScreen() {
  const { chequeId } = useLocalSearchParams<{ chequeId: string }>();
  const query = useCheque(chequeId);
  const refresh = useRefresh(query);
  return (
    <View className="flex-1 bg-background">
      <FinanceBackHeader title="جزئیات چک" icon={Receipt} />
      <FinanceRecordPage query={query} refresh={refresh}>
        {query.data ? <Cheque cheque={query.data} /> : null}
      </FinanceRecordPage>
    </View>
  );
}

function Cheque({ cheque }: { cheque: ChequeRecord }) {
  const { can, unknown } = usePermissions();
  return (
    <>
      <ChequeHero cheque={cheque} />
      {can("cheques.manage") || unknown ? <ChequeActions cheque={cheque} /> : null}
      <ChequeDetails cheque={cheque} />
      <ChequeHistory cheque={cheque} />
    </>
  );
}
