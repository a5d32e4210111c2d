/*
 * Shows one party's page: the header, the hero with the balance and actions, and the statement for
 * the chosen period. The period filter gives a date range, which feeds the statement query; the
 * party itself loads separately and does not depend on it. Hero and filter are passed to the
 * statement as its header, so they scroll with the lines.
 */
import { useLocalSearchParams } from "expo-router";
import User from "lucide-react-native/icons/user";
import { View } from "react-native";
import { useRefresh } from "@/ui/list/use-refresh";
import { useDateRange } from "../../core/use-date-range";
import { useFinanceFilters } from "../../core/use-finance-filters";
import { rangeQuery } from "../../documents/range-query";
import { FinanceBackHeader } from "../../kit/back-header";
import { PeriodFilter } from "../../kit/filters/period-filter";
import { FinanceRecordScreen } from "../../kit/record-screen";
import { useParty } from "../../party-api";
import { PartyHero } from "./party-hero";
import { partyContactLine, partyRolesLabel } from "./party-roles";
import { PartyStatement } from "./party-statement";
import { usePartyStatementInRange } from "./statement";

/**
 * Also given to the period filter as its default value, so both agree on what counts as
 * unfiltered.
 */
const DEFAULTS = { period: "all" };

/** A party's account with the shop. */
export function PartyScreen() {
  const { partyId } = useLocalSearchParams<{ partyId: string }>();
  const { filters, setFilter } = useFinanceFilters(DEFAULTS);
  const range = useDateRange(filters.period);
  const query = useParty(partyId);
  const statement = usePartyStatementInRange(partyId, rangeQuery(range));
  // Refreshes both queries, so the balance in the hero is reloaded along with the lines below it.
  const refresh = useRefresh(query, statement);
  // Has to stay below the hooks, which must run in the same order on every render. Without party
  // data, the record screen stands in and is given both queries.
  if (!query.data) {
    return (
      <FinanceRecordScreen query={query} others={[statement]} title="طرف حساب" icon={User}>
        {() => null}
      </FinanceRecordScreen>
    );
  }
  const { party } = query.data;
  return (
    <View className="flex-1 bg-background">
      <FinanceBackHeader
        title={party.displayName}
        icon={User}
        subtitle={partyContactLine(partyRolesLabel(party.roles), party.mobile)}
      />
      <PartyStatement
        statement={statement}
        range={range}
        refresh={refresh}
        header={
          <>
            <PartyHero detail={query.data} />
            <PeriodFilter
              title="فیلتر صورتحساب"
              value={filters.period}
              defaultValue={DEFAULTS.period}
              onChange={(period) => setFilter("period", period)}
              range={range}
              style={NO_LINE}
            />
          </>
        }
      />
    </View>
  );
}

const NO_LINE = { borderBottomWidth: 0 };
