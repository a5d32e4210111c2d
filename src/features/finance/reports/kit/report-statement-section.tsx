/*
 * Draws one statement section as a card: blocks of account rows, each under an optional heading,
 * then the subtotal. `layOutStatement` decides which rows appear, in what order and with which bar
 * sizes; the component only maps its blocks to rows. Pressing is offered per row, and only if both
 * a handler and an account id exist.
 */
import { StyleSheet, View } from "react-native";
import { parseMoney } from "@/domain/accounting/money-values";
import type { FinancialStatementRow } from "@/domain/accounting/records";
import { Amount } from "@/money/amount";
import { Text } from "@/ui/text";
import { FinanceCardGroup, FinanceSection } from "../../kit/section";
import { ReportBarRow } from "./report-bar-row";
import type { StatementSection } from "./statement";
import { layOutStatement } from "./statement-layout";

type ReportStatementSectionProps = {
  section: StatementSection;
  /**
   * Replaces the section's own title. Undefined falls back to `section.title`, but an empty string
   * does not.
   */
  title?: string;
  subtitle?: string;
  emptyText?: string;
  /** Called when a row with an account is pressed. Other rows cannot be pressed. */
  onPressRow?: (accountId: string) => void;
  /**
   * Whether the accounts have bars. If so, each group starts with its largest amount, without accounts at zero. If not,
   * all accounts are shown, in the service's order.
   */
  bars?: boolean;
};

/** A section of a financial statement, with its accounts and subtotal. */
export function ReportStatementSection({
  section,
  title = section.title,
  subtitle,
  emptyText = "در این دوره گردشی ندارد.",
  onPressRow,
  bars = true,
}: ReportStatementSectionProps) {
  // Without blocks, the empty text takes their place. With bars that happens if every amount is
  // zero; without bars, only if the section has no rows.
  const blocks = layOutStatement(section, bars);
  // Shown even below the empty text. It also affects the separators: with a subtotal every row
  // keeps its line, because something follows it; without one, the last line of the last block has
  // none.
  const { subtotal } = section;
  return (
    <FinanceSection title={title} subtitle={subtitle}>
      <FinanceCardGroup>
        {blocks.length === 0 ? (
          <Text className="px-4 py-3 text-[13px] text-muted-foreground">{emptyText}</Text>
        ) : (
          blocks.map(({ key, heading, lines }, block) => (
            <View key={key}>
              {heading ? <GroupHeading group={heading} /> : null}
              {lines.map(
                ({ row: { key: rowKey, title: name, amount, accountId }, fraction, share }, line) => (
                  <ReportBarRow
                    key={rowKey}
                    title={name}
                    amount={amount}
                    fraction={fraction}
                    share={share}
                    separator={subtotal !== null || block < blocks.length - 1 || line < lines.length - 1}
                    onPress={onPressRow && accountId ? () => onPressRow(accountId) : undefined}
                    accessibilityLabel={`${name}، گردش حساب`}
                  />
                ),
              )}
            </View>
          ))
        )}
        {subtotal ? (
          <ReportBarRow title={subtotal.title} amount={subtotal.amount} emphasis separator={false} />
        ) : null}
      </FinanceCardGroup>
    </FinanceSection>
  );
}

/**
 * The amount is toned as outgoing only below zero; zero stays neutral.
 */
function GroupHeading({ group: { title, amount } }: { group: FinancialStatementRow }) {
  return (
    <View
      className="flex-row-reverse items-center justify-between gap-3 border-separator bg-background px-4 py-1.5"
      style={HAIRLINE_BELOW}
    >
      <Text className="min-w-0 flex-1 text-[12px] text-muted-foreground">{title}</Text>
      <Amount value={amount} size="sm" tone={parseMoney(amount) < 0 ? "out" : "neutral"} align="left" />
    </View>
  );
}

/**
 * Read when a heading renders, after the module has been evaluated, so it can stand below the
 * function that uses it.
 */
const HAIRLINE_BELOW = { borderBottomWidth: StyleSheet.hairlineWidth };
