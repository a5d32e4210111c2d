import MessageSquare from "lucide-react-native/icons/message-square";
import Phone from "lucide-react-native/icons/phone";
import { View } from "react-native";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { openExternalLink } from "@/ui/external-link";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Ltr } from "@/ui/ltr";
import { SectionCard } from "@/ui/section-card";
import { Text } from "@/ui/text";
import type { OrderView } from "./use-order-view";

export function CustomerCard({ view: { order, customerName } }: { view: OrderView }) {
  const mobile = order.customer?.mobile || order.user?.mobile || order.shippingMobile;
  return (
    <SectionCard title="مشتری">
      <View className="flex-row-reverse flex-wrap items-center justify-between gap-3">
        <View className="min-w-0 flex-1 basis-[112px]">
          <Text selectable className="font-num-medium">
            {customerName}
          </Text>
          {mobile && mobile !== customerName ? (
            <Ltr selectable className="font-num text-[12px] text-muted-foreground">
              {mobile}
            </Ltr>
          ) : null}
        </View>
        {mobile ? (
          <View className="flex-row-reverse gap-2">
            <ContactButton icon={Phone} label="تماس" onPress={() => openExternalLink(`tel:${mobile}`)} />
            <ContactButton
              icon={MessageSquare}
              label="پیامک"
              onPress={() => openExternalLink(`sms:${mobile}`)}
            />
          </View>
        ) : null}
      </View>
      <Remark label="توضیحات مشتری" text={order.customerNote} />
      <Remark label="توضیحات" text={order.description} />
    </SectionCard>
  );
}

type ContactButtonProps = { icon: IconComponent; label: string; onPress: () => void };

function ContactButton({ icon, label, onPress }: ContactButtonProps) {
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      className="min-h-10 flex-row-reverse items-center gap-1.5 rounded-full border border-border px-3"
    >
      <Icon as={icon} size={ICON_SIZE.sm} color="link" />
      <Text className="font-medium text-[12px] text-link">{label}</Text>
    </AnimatedPressable>
  );
}

function Remark({ label, text }: { label: string; text: string | null }) {
  if (!text) return null;
  return (
    <View className="gap-0.5">
      <Text className="text-[12px] text-muted-foreground">{label}</Text>
      <Text selectable className="text-[13px]">
        {text}
      </Text>
    </View>
  );
}
