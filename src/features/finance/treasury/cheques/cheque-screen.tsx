import { useLocalSearchParams } from "expo-router";
import Receipt from "lucide-react-native/icons/receipt";
import { usePermissions } from "@/core/access/permission-checks";
import type { ChequeRecord } from "@/domain/accounting/records";
import { FinanceRecordScreen } from "../../kit/record-screen";
import { useCheque } from "./api";
import { ChequeActions } from "./cheque-actions";
import { ChequeDetails } from "./cheque-details";
import { ChequeHero } from "./cheque-hero";
import { ChequeHistory } from "./cheque-history";

export function ChequeScreen() {
  const { chequeId } = useLocalSearchParams<{ chequeId: string }>();
  const query = useCheque(chequeId);
  return (
    <FinanceRecordScreen query={query} title="جزئیات چک" icon={Receipt}>
      {(cheque) => <Cheque cheque={cheque} />}
    </FinanceRecordScreen>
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
