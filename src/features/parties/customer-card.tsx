/*
 * Renders one customer as a pressable list card with an initial, a name, badges and a single
 * contact line. The mobile number wins over the email address, which appears only if there is no
 * number. An archived customer gets no inactive badge, and neither does one whose `isActive` is
 * missing rather than false.
 */
import Mail from "lucide-react-native/icons/mail";
import Phone from "lucide-react-native/icons/phone";
import { memo } from "react";
import { View } from "react-native";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { isolateLtr } from "@/domain/text/persian";
import type { Customer } from "@/records/customers/api";
import { CustomerGroupBadge } from "@/records/customers/customer-group-badge";
import { customerName } from "@/records/customers/customer-row";
import { customerGroupBadge } from "@/records/customers/groups";
import { CardNote, RecordCard } from "@/ui/list/record-card";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { InactiveBadge } from "./inactive-badge";

type CustomerCardProps = {
  customer: Customer;
  /**
   * Build this once per list and keep its identity between renders, or the memoised cards all
   * render again.
   */
  groupNameById: ReadonlyMap<number, string>;
  onPress: (customerId: number) => void;
};

/**
 * `memo` compares props by identity. `onPress` takes the id so that a list can give the same
 * function to all its cards instead of a new closure for each.
 */
export const CustomerCard = memo(function CustomerCard(props: CustomerCardProps) {
  const { customer, groupNameById, onPress } = props;
  const { colors } = useTheme();
  const { id, mobile, email, isActive, archivedAt, customerGroupIds } = customer;
  const badge = customerGroupBadge(customerGroupIds, groupNameById);
  return (
    <RecordCard
      tile={<Initial customer={customer} />}
      title={customerName(customer) || "بدون نام"}
      badges={
        <>
          {isActive === false && !archivedAt ? <InactiveBadge /> : null}
          {badge ? <CustomerGroupBadge {...badge} colors={colors} /> : null}
        </>
      }
      pressedOpacity={0.7}
      onPress={() => onPress(id)}
    >
      {mobile ? (
        <CardNote icon={Phone} text={isolateLtr(convertEnglishToPersian(mobile))} />
      ) : email ? (
        <CardNote icon={Mail} text={isolateLtr(email)} />
      ) : null}
    </RecordCard>
  );
});

function Initial({ customer: { firstName, lastName } }: { customer: Customer }) {
  const { isDark } = useTheme();
  // Destructuring a string takes its first code point, so a character made of two UTF-16 units is
  // not cut in half. The last name is used if the first is empty, and the question mark stands in
  // when there is no character to take.
  const [letter = "؟"] = firstName || lastName || "";
  return (
    <View className="size-[60px] items-center justify-center rounded-full bg-accent-soft">
      <Text
        // Screen readers read the full name instead.
        aria-hidden
        className={`font-bold text-[20px] ${isDark ? "text-accent-soft-foreground" : "text-accent"}`}
      >
        {letter}
      </Text>
    </View>
  );
}
