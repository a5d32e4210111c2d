/*
 * Shows the chosen buyer of an invoice draft as a button, or a prompt to choose one. The texts
 * depend on which of name and mobile are filled in, and pressing calls the parent's handler with
 * haptic feedback.
 */
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import UserRound from "lucide-react-native/icons/user-round";
import { Pressable, View } from "react-native";
import type { InvoiceBuyerDraft } from "@/domain/invoices/draft-lines";
import { withImpact } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Ltr } from "@/ui/ltr";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";

export function BuyerCard({ buyer, onPress }: { buyer: InvoiceBuyerDraft; onPress: () => void }) {
  const { name, mobile } = buyer;
  // Uses || and not ??, so an empty name also gives way to the mobile. With both, the name is the
  // title and the mobile the second line. With the mobile alone, it moves up and a general caption
  // takes its place, so it is not shown twice.
  const title = name || mobile;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title ? `خریدار: ${title}` : "انتخاب خریدار"}
      accessibilityValue={spokenValue(title, mobile)}
      onPress={withImpact(onPress)}
      className="flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface p-3 active:opacity-75"
    >
      <View className="size-11 items-center justify-center rounded-xl bg-accent-soft">
        <Icon as={UserRound} color="accentSoftForeground" />
      </View>
      <View className="min-w-0 flex-1">
        <Text numberOfLines={1} className="font-medium">
          {title || "انتخاب خریدار"}
        </Text>
        {name && mobile ? (
          <Ltr className="font-num text-[12px] text-muted-foreground">{mobile}</Ltr>
        ) : (
          <Text className="text-[12px] text-muted-foreground">
            {title ? "خریدار فاکتور" : "بدون خریدار هم می‌توانید ادامه دهید"}
          </Text>
        )}
      </View>
      <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />
    </Pressable>
  );
}
