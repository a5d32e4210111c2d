/*
 * Shows the facts of a cheque as a list of labelled rows.
 */
import { type Href, useRouter } from "expo-router";
import type { ChequeRecord } from "@/domain/accounting/records";
import { DetailList } from "../../kit/detail-list";
import { FinanceSection } from "../../kit/section";
import { chequeFacts } from "./cheque-facts";

export function ChequeDetails({ cheque }: { cheque: ChequeRecord }) {
  const router = useRouter();
  // The `path` is taken out of each fact and turned into a press handler, so a fact without one
  // stays a plain row.
  return (
    <FinanceSection title="مشخصات چک">
      <DetailList
        items={chequeFacts(cheque).map(({ path, ...fact }) => ({
          ...fact,
          onPress: path ? () => router.push(path as Href) : undefined,
        }))}
      />
    </FinanceSection>
  );
}
