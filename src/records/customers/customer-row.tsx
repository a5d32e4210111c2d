/*
 * Draws one pressable row for a customer, or for the guest when no customer is passed. The row
 * keeps no selection of its own: a press hands the customer's id, or null for the guest, to
 * `onSelect`, and the check mark follows `selected`.
 */
import Check from "lucide-react-native/icons/check";
import { memo } from "react";
import { Pressable, View } from "react-native";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import type { Customer } from "./api";
import { CustomerGroupBadge } from "./customer-group-badge";
import { customerGroupBadge } from "./groups";

type CustomerRowProps = {
  /** If omitted, the row represents the guest customer. */
  item?: Customer;
  selected: boolean;
  onSelect: (customerId: number | null) => void;
  /**
   * Without this map no badge is drawn, even for a customer who has groups.
   */
  groupNameById?: ReadonlyMap<number, string>;
};

/**
 * A missing part becomes empty and the trim removes the space it leaves. If both parts are missing
 * the result is "", which the row replaces with its text for a nameless customer.
 */
export const customerName = ({ firstName, lastName }: Pick<Customer, "firstName" | "lastName">) =>
  `${firstName ?? ""} ${lastName ?? ""}`.trim();

/**
 * `memo` compares props by identity, so a parent that passes a new `onSelect` or map on each
 * render makes the row render again.
 */
export const CustomerRow = memo(function CustomerRow(props: CustomerRowProps) {
  const { item, selected, onSelect, groupNameById } = props;
  const { colors, isDark } = useTheme();
  const badge = item && groupNameById && customerGroupBadge(item.customerGroupIds, groupNameById);
  return (
    <Pressable
      accessibilityRole="button"
      aria-selected={selected}
      onPress={() => onSelect(item?.id ?? null)}
      className="min-h-12 flex-row-reverse items-center gap-3 py-3 active:opacity-70"
    >
      <View className="min-w-0 flex-1">
        <View className="flex-row-reverse items-center gap-2">
          <Text numberOfLines={1} className="shrink font-medium">
            {item ? customerName(item) || "بدون نام" : "مشتری مهمان"}
          </Text>
          {badge ? <CustomerGroupBadge {...badge} colors={colors} /> : null}
        </View>
        {item?.mobile ? (
          <Text className="font-num text-[12px] text-muted-foreground">{item.mobile}</Text>
        ) : null}
      </View>
      {selected ? <Icon as={Check} color={isDark ? "link" : "accent"} /> : null}
    </Pressable>
  );
});
