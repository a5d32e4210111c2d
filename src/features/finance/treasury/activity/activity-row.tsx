/*
 * Turns one item of the feed into a list row with an icon, an amount and, where needed, a status
 * chip. The wording comes from the label functions, while this code decides the tone and whether
 * the row can be pressed.
 */
import { useRouter } from "expo-router";
import Ban from "lucide-react-native/icons/ban";
import Banknote from "lucide-react-native/icons/banknote";
import HandCoins from "lucide-react-native/icons/hand-coins";
import Hourglass from "lucide-react-native/icons/hourglass";
import Receipt from "lucide-react-native/icons/receipt";
import TrendingUp from "lucide-react-native/icons/trending-up";
import type { IconComponent } from "@/ui/icon";
import { StatusChip } from "@/ui/list/status-chip";
import { FINANCE_ROUTES } from "../../core/routes";
import { FinanceListRow } from "../../kit/list-row";
import { activityKindLabel, activityStatusLabel } from "./activity-labels";
import type { ActivityItem, ActivityKind } from "./recent-activity";

const ICONS: Record<ActivityKind, IconComponent> = {
  RECEIPT: HandCoins,
  PAYMENT: Banknote,
  EXPENSE: Receipt,
  INCOME: TrendingUp,
};

/** A document in the feed. Pressing it opens its party, if it has one. */
export function ActivityRow({ item, separator }: { item: ActivityItem; separator: boolean }) {
  const router = useRouter();
  // `status` affects the amount too: a reversed document gets the plain tone, whatever its `flow`.
  const { kind, partyId, title, subtitle, amount, flow, status } = item;
  // Stands in for an empty subtitle. It is undefined for a kind without a label, and the
  // accessibility label is then the title alone.
  const kindLabel = activityKindLabel(kind);
  return (
    <FinanceListRow
      title={title}
      subtitle={subtitle || kindLabel}
      meta={<ActivityStatusChip status={status} />}
      leadingIcon={ICONS[kind]}
      amount={amount}
      amountTone={status === "REVERSED" ? "plain" : flow}
      separator={separator}
      onPress={partyId ? () => router.push(FINANCE_ROUTES.party(partyId)) : undefined}
      accessibilityLabel={[kindLabel, title].filter(Boolean).join("، ")}
    />
  );
}

/**
 * A status without a label shows no chip. Past that check only DRAFT and REVERSED remain, so the
 * second branch means REVERSED.
 */
function ActivityStatusChip({ status }: { status: string }) {
  const label = activityStatusLabel(status);
  if (!label) return null;
  return status === "DRAFT" ? (
    <StatusChip icon={Hourglass} label={label} tone="warning" className="self-end" />
  ) : (
    <StatusChip icon={Ban} label={label} tone="muted" className="self-end" />
  );
}
