import { useRouter } from "expo-router";
import CircleX from "lucide-react-native/icons/circle-x";
import Globe from "lucide-react-native/icons/globe";
import HandCoins from "lucide-react-native/icons/hand-coins";
import Hourglass from "lucide-react-native/icons/hourglass";
import { useState } from "react";
import { Pressable, View } from "react-native";
import { useRouteAccess } from "@/core/access/permission-checks";
import { INSTALLMENT_SALE_LABELS } from "@/domain/orders/installment";
import { OPEN_BALANCE_LABELS } from "@/domain/orders/open-balance";
import { faNumber } from "@/domain/text/fa-number";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { FilterRow } from "@/ui/list/filter-bar";
import { Text } from "@/ui/text";
import { useInstallmentsAvailable, usePendingInstallmentRequests } from "../installments/api";
import { useOnlineOrderSummary, useOnlineOrders } from "../online/api";
import type { TabCount } from "./order-list-filters";
import { ORDER_TABS, type OrderTab } from "./order-tabs";

type OrderTabRowProps = {
  tab: OrderTab;
  onChange: (tab: OrderTab) => void;
  /** In the order of the tabs. */
  counts: readonly (TabCount | undefined)[];
};

/** The tabs of the list, and links to related lists, such as online orders. */
export function OrderTabRow({ tab, onChange, counts }: OrderTabRowProps) {
  const router = useRouter();
  return (
    <FilterRow>
      {ORDER_TABS.map(({ key, label }, index) => (
        <TabButton
          key={key}
          label={label}
          count={counts[index]}
          isSelected={key === tab}
          onPress={withSelection(() => onChange(key))}
        />
      ))}
      <LinkButton
        icon={HandCoins}
        label={OPEN_BALANCE_LABELS.title}
        onPress={() => router.push("/orders/open-balances")}
      />
      <OnlineOrdersLink />
      <InstallmentsLink />
    </FilterRow>
  );
}

type TabButtonProps = { label: string; count?: TabCount; isSelected: boolean; onPress: () => void };

function TabButton({ label, count, isSelected, onPress }: TabButtonProps) {
  return (
    <Pressable
      accessibilityRole="tab"
      aria-selected={isSelected}
      onPress={onPress}
      className={cn(
        "min-h-10 flex-row-reverse items-center gap-1.5 rounded-full px-4 active:opacity-80",
        isSelected && "bg-accent",
      )}
    >
      <Text className={cn("font-medium text-[13px]", isSelected && "text-accent-foreground")}>{label}</Text>
      {count && count.count > 0 ? (
        <View
          className={cn(
            "h-5 min-w-5 items-center justify-center rounded-full px-1.5",
            isSelected ? "bg-accent-foreground" : "bg-surface-tertiary",
          )}
        >
          <Text
            className={cn(
              "font-num-medium text-center text-[11px] leading-[16px]",
              isSelected && "text-accent",
            )}
          >
            {`${faNumber(count.count)}${count.isCapped ? "+" : ""}`}
          </Text>
        </View>
      ) : null}
    </Pressable>
  );
}

type LinkButtonProps = {
  icon: IconComponent;
  label: string;
  accessibilityLabel?: string;
  onPress: () => void;
};

function LinkButton({ icon, label, accessibilityLabel = label, onPress }: LinkButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      onPress={onPress}
      className="min-h-10 flex-row-reverse items-center gap-1.5 rounded-full border border-border bg-surface px-3.5 active:opacity-80"
    >
      <Icon as={icon} size={ICON_SIZE.sm} color="link" />
      <Text className="font-num-medium text-[12px]">{label}</Text>
    </Pressable>
  );
}

const inBrackets = (count: number) => (count > 0 ? ` (${faNumber(count)})` : "");

function OnlineOrdersLink() {
  const router = useRouter();
  const { canOpen } = useRouteAccess();
  const { data: summary } = useOnlineOrderSummary();
  const { total, toAccept = 0, toShip = 0, pendingProofs = 0, installmentRequests = 0 } = summary ?? {};
  const waiting = toAccept + pendingProofs + installmentRequests;
  if (typeof total !== "number" || total + waiting + toShip === 0 || !canOpen("orders/online")) return null;
  return (
    <LinkButton
      icon={Globe}
      label={`سفارش‌های آنلاین${inBrackets(waiting)}`}
      accessibilityLabel="سفارش‌های آنلاین"
      onPress={() => router.push("/orders/online")}
    />
  );
}

/** A link to the online orders that match the search. They are not in this list, but in a list of their own. */
export function OnlineHits({ search }: { search: string }) {
  const router = useRouter();
  const { total, isPending, isPaused } = useOnlineOrders({ search });
  // Keep the previous count while the next search is loading: if the link disappeared, the orders below would jump.
  const [shown, setShown] = useState(total);
  if ((!isPending || isPaused) && total !== shown) setShown(total);
  if (shown === 0) return null;
  return (
    <View className="flex-row-reverse px-4 pt-1 pb-2">
      <LinkButton
        icon={Globe}
        label={`${faNumber(shown)} سفارش آنلاین با این جستجو`}
        onPress={() => router.push({ pathname: "/orders/online", params: { search } })}
      />
    </View>
  );
}

function InstallmentsLink() {
  const router = useRouter();
  const { canOpen } = useRouteAccess();
  const isOffered = useInstallmentsAvailable().available && canOpen("orders/installments");
  const { data: requests = [] } = usePendingInstallmentRequests({ enabled: isOffered });
  if (!isOffered) return null;
  return (
    <LinkButton
      icon={Hourglass}
      label={requests.length > 0 ? `درخواست اقساطی${inBrackets(requests.length)}` : "درخواست‌های اقساطی"}
      accessibilityLabel={INSTALLMENT_SALE_LABELS.pendingRequests}
      onPress={() => router.push("/orders/installments")}
    />
  );
}

/** Replaces the tabs while the list shows a work queue. */
export function QueueRow({ title, onLeave }: { title: string; onLeave: () => void }) {
  return (
    <FilterRow>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`برداشتن فیلتر ${title}`}
        onPress={onLeave}
        className="min-h-10 flex-row-reverse items-center gap-2 rounded-full border border-accent bg-accent-soft px-4 active:opacity-80"
      >
        <Text className="font-medium text-[13px] text-accent-soft-foreground">{`صف: ${title}`}</Text>
        <Icon as={CircleX} size={ICON_SIZE.sm} color="accentSoftForeground" />
      </Pressable>
    </FilterRow>
  );
}
