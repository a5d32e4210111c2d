import ChevronLeft from "lucide-react-native/icons/chevron-left";
import User from "lucide-react-native/icons/user";
import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { ActivityIndicator, Pressable, View } from "react-native";
import { guarantorRefusal } from "@/domain/orders/installment-guarantees";
import { type Customer, useCustomer } from "@/records/customers/api";
import { CustomerPickerSheet } from "@/records/customers/customer-picker-sheet";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type GuarantorFieldProps = {
  guarantorCustomerId?: number;
  /** The buyer cannot be chosen as the guarantor. */
  buyerCustomerId: number | null;
  onChange: (guarantorCustomerId: number | undefined) => void;
  disabled?: boolean;
};

/** Lets the user choose one of the shop's customers as the guarantor of an installment sale. */
export function GuarantorField({
  guarantorCustomerId,
  buyerCustomerId,
  onChange,
  disabled = false,
}: GuarantorFieldProps) {
  const [isPicking, setIsPicking] = useState(false);
  const { data: guarantor, isLoading } = useCustomer(guarantorCustomerId);
  const isSet = guarantorCustomerId !== undefined;
  const name = nameOf(guarantor);
  return (
    <View
      className={cn(
        "min-h-12 flex-row-reverse items-center rounded-xl border border-border bg-surface",
        disabled && "opacity-55",
      )}
    >
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={isSet ? `ضامن: ${name || "مشتری"}؛ تغییر ضامن` : "انتخاب ضامن"}
        disabled={disabled}
        onPress={withSelection(() => setIsPicking(true))}
        className="min-w-0 flex-1 flex-row-reverse items-center gap-2.5 px-3 py-2 active:opacity-70"
      >
        <Icon as={User} color="mutedForeground" />
        {isSet ? (
          <Guarantor name={name} mobile={guarantor?.mobile} isLoading={isLoading && !guarantor} />
        ) : (
          <>
            <Text className="flex-1 font-medium text-link">انتخاب ضامن از مشتریان</Text>
            <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />
          </>
        )}
      </Pressable>
      {isSet ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="برداشتن ضامن"
          disabled={disabled}
          onPress={withSelection(() => onChange(undefined))}
          className="size-11 items-center justify-center active:opacity-70"
        >
          <Icon as={X} size={ICON_SIZE.sm} color="mutedForeground" />
        </Pressable>
      ) : null}
      <CustomerPickerSheet
        isOpen={isPicking}
        onOpenChange={setIsPicking}
        title="انتخاب ضامن"
        allowGuest={false}
        selectedId={guarantorCustomerId ?? null}
        refuseSelect={(customerId) => guarantorRefusal(customerId, buyerCustomerId)}
        onSelect={(customerId) => {
          if (customerId !== null) onChange(customerId);
        }}
      />
    </View>
  );
}

const nameOf = (customer: Customer | undefined) =>
  `${customer?.firstName ?? ""} ${customer?.lastName ?? ""}`.trim();

type GuarantorProps = { name: string; mobile?: string | null; isLoading: boolean };

function Guarantor({ name, mobile, isLoading }: GuarantorProps) {
  const { colors } = useTheme();
  if (isLoading) return <ActivityIndicator size="small" color={colors.accent} />;
  return (
    <View className="min-w-0 flex-1">
      <Text numberOfLines={1} className="font-medium">
        {name || "بدون نام"}
      </Text>
      {mobile ? <Text className="font-num text-[12px] text-muted-foreground">{mobile}</Text> : null}
    </View>
  );
}
