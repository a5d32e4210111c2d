/*
 * Shows the latest finance activity under a heading whose action opens the documents list. The
 * query arrives as a prop from the finance home, so nothing is fetched here. The outer component
 * decides whether the section exists at all, and the inner one picks between placeholder rows, a
 * retry, an empty text and the list.
 */
import { useRouter } from "expo-router";
import Banknote from "lucide-react-native/icons/banknote";
import HandCoins from "lucide-react-native/icons/hand-coins";
import Receipt from "lucide-react-native/icons/receipt";
import { isForbidden } from "@/core/http/reply";
import { formatJalaliLabel } from "@/domain/dates/finance-labels";
import { documentsHref } from "../core/routes";
import { FinanceLoading } from "../kit/finance-loading";
import { FinanceInlineRetry, hasFailed } from "../kit/inline-retry";
import { FinanceListRow } from "../kit/list-row";
import { FinanceCardGroup, FinanceSection } from "../kit/section";
import { activityStatusLabel } from "../treasury/activity/activity-labels";
import type { ActivityKind } from "../treasury/activity/recent-activity";
import { QuietCard } from "./quiet-card";
import type { FinanceHome } from "./use-finance-home";

/**
 * The `Record` type makes the compiler demand an icon for a newly added kind. The lookup below
 * still falls back to `Receipt`, for a kind that the service sends but the app's types do not
 * contain.
 */
const ICONS: Record<ActivityKind, typeof Receipt> = {
  RECEIPT: HandCoins,
  PAYMENT: Banknote,
  EXPENSE: Receipt,
  INCOME: Receipt,
};

export function RecentActivitySection({ activity }: { activity: FinanceHome["activity"] }) {
  const router = useRouter();
  // A user who may not read activity gets no section, heading included; a retry could not help
  // there. Other errors pass through to `RecentActivity`.
  if (isForbidden(activity.error)) return null;
  return (
    <FinanceSection title="فعالیت اخیر" onActionPress={() => router.push(documentsHref())}>
      <RecentActivity activity={activity} />
    </FinanceSection>
  );
}

function RecentActivity({ activity }: { activity: FinanceHome["activity"] }) {
  // A query can be pending and failed at once, for example while it has no data and has given up;
  // the second test lets that case reach the retry below instead of loading forever.
  if (activity.isPending && !hasFailed(activity)) return <FinanceLoading rows={3} />;
  // Tests for missing data rather than for an error, so a list that has loaded once stays visible
  // when a later refetch fails.
  if (!activity.data) {
    return <FinanceInlineRetry query={activity} className="mx-4" />;
  }
  const items = activity.data;
  if (items.length === 0) {
    return (
      <QuietCard text="هنوز دریافت، پرداخت یا هزینه‌ای ثبت نشده است. با دکمه‌های بالا اولین مورد را ثبت کنید." />
    );
  }
  // Rows are separated by lines except after the last: five items give separators at indexes 0 to
  // 3.
  return (
    <FinanceCardGroup>
      {items.map((item, index) => (
        <FinanceListRow
          key={item.key}
          title={item.title}
          subtitle={item.subtitle}
          meta={formatJalaliLabel(item.effectiveDate, { withYear: false })}
          leadingIcon={ICONS[item.kind] ?? Receipt}
          amount={item.amount}
          amountTone={item.flow}
          amountCaption={activityStatusLabel(item.status)}
          separator={index < items.length - 1}
        />
      ))}
    </FinanceCardGroup>
  );
}
