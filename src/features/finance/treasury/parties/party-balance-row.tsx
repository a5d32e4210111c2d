/*
 * Draws one party in the debtors or creditors list, with the amount, color and label of that view.
 * `SIDE` and `amountOwed` are shared with the screen, so its total uses the same side as the rows.
 */
import { memo } from "react";
import type { Party, PartyView } from "../../core/requests/parties";
import { FinanceListRow } from "../../kit/list-row";
import { partyContactLine, partyRolesLabel } from "./party-roles";

/** The labels and the color of the amounts in each view. */
export const SIDE = {
  debtors: { tone: "in", label: "طلب", total: "جمع طلب شما" },
  creditors: { tone: "out", label: "بدهی", total: "جمع بدهی شما" },
} as const;

/**
 * Gives undefined if the party has no balances; the row then passes null as its amount.
 */
export const amountOwed = ({ balances }: Party, view: PartyView) =>
  view === "debtors" ? balances?.receivable : balances?.payable;

type PartyBalanceRowProps = {
  party: Party;
  view: PartyView;
  /**
   * Takes the id, so one function can serve all rows and `memo` can skip those that did not
   * change.
   */
  onPress: (partyId: string) => void;
  separator: boolean;
};

export const PartyBalanceRow = memo(function PartyBalanceRow({
  party,
  view,
  onPress,
  separator,
}: PartyBalanceRowProps) {
  const { id, displayName, mobile, roles } = party;
  const { tone, label } = SIDE[view];
  return (
    <FinanceListRow
      title={displayName}
      subtitle={partyContactLine(mobile, partyRolesLabel(roles))}
      amount={amountOwed(party, view) ?? null}
      amountTone={tone}
      amountLabel={label}
      onPress={() => onPress(id)}
      separator={separator}
      accessibilityLabel={`${displayName}، ${label}`}
    />
  );
});
