import { useLocalSearchParams } from "expo-router";
import User from "lucide-react-native/icons/user";
import { View } from "react-native";
import { useRefresh } from "@/ui/list/use-refresh";
import { useDateRange } from "../../core/use-date-range";
import { useFinanceFilters } from "../../core/use-finance-filters";
import { rangeQuery } from "../../documents/range-query";
import { FinanceBackHeader } from "../../kit/back-header";
import { FinanceRecordPage } from "../../kit/record-page";
import { useParty } from "../../party-api";
import { PartyHero } from "./party-hero";
import { partyContactLine, partyRolesLabel } from "./party-roles";
import { PartyStatement } from "./party-statement";
import { usePartyStatementInRange } from "./statement";
import { STATEMENT_FILTER_DEFAULTS, StatementFilter } from "./statement-filter";

/** A party's account with the shop. */
export function PartyScreen() {
  const { partyId } = useLocalSearchParams<{ partyId: string }>();
  const filtering = useFinanceFilters(STATEMENT_FILTER_DEFAULTS);
  const range = useDateRange(filtering.filters.period);
  const query = useParty(partyId);
  const statement = usePartyStatementInRange(partyId, rangeQuery(range));
  const refresh = useRefresh(query, statement);
  const party = query.data?.party;
  return (
    <View className="flex-1 bg-background">
      <FinanceBackHeader
        title={party?.displayName ?? "طرف حساب"}
        icon={User}
        subtitle={party && partyContactLine(partyRolesLabel(party.roles), party.mobile)}
      />
      {query.data ? (
        <PartyStatement
          statement={statement}
          range={range}
          refresh={refresh}
          header={
            <>
              <PartyHero detail={query.data} />
              <StatementFilter {...filtering} range={range} />
            </>
          }
        />
      ) : (
        <FinanceRecordPage query={query} refresh={refresh}>
          {null}
        </FinanceRecordPage>
      )}
    </View>
  );
}
